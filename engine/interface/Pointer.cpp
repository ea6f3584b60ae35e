#include "engine/interface/Pointer.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "engine/interface/Button.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/scene/World.h"

namespace {

// Views are drawn first, then canvases by their order, then everything by its place in the tree.
struct Hit {
    Object* object;
    bool onScreen;
    int order;
    int sequence;
    auto Key() const { return std::tuple(onScreen, order, sequence); }
};

// Collects what can be touched at one screen point.
class HitSearch {
  public:
    explicit HitSearch(Vec2 pixel) : pixel_(pixel) {
        for (Object* root : World::Roots()) Visit(*root);
        std::ranges::sort(hits_, std::ranges::greater{}, &Hit::Key);
    }
    const std::vector<Hit>& Hits() const { return hits_; }

  private:
    void Visit(Object& object) {
        if (!object.IsActive() || object.HasEnded()) return;
        const Graphic* graphic = object.GetGraphic();
        if (graphic != nullptr && graphic->IsTarget() && graphic->IsEnabled() && graphic->HasStarted())
            Test(object, *graphic);
        for (Object* child : object.Children()) Visit(*child);
    }

    void Test(Object& object, const Graphic& graphic) {
        const Canvas* canvas = object.GetCanvas();
        if (canvas == nullptr) return;
        if (canvas != canvas_) {
            canvas_ = canvas;
            point_ = canvas->FromScreen(pixel_);
        }
        const Vec2 local = object.Rect().ToWorld().Inverse().Apply(point_);
        if (!object.Rect().LocalBounds().Contains(local) || !graphic.HitTest(local)) return;
        if (!IsReachable(object, point_)) return;
        hits_.push_back({&object, canvas->GetView() == nullptr, canvas->GetOrder(), static_cast<int>(hits_.size())});
    }

    // What lies above an element on the tree may cut it off, let touches through or keep them away. A canvas that is
    // switched off shows nothing that could be touched.
    static bool IsReachable(const Object& object, Vec2 point) {
        for (const Object* at = &object; at != nullptr; at = at->Parent())
            for (const auto& component : at->Components()) {
                if (const auto* canvas = dynamic_cast<const Canvas*>(component.get())) {
                    if (!canvas->IsEnabled() || !canvas->IsTouchable()) return false;
                }
                if (!component->IsEnabled()) continue;
                if (const auto* group = dynamic_cast<const Group*>(component.get())) {
                    if (!group->BlocksTouches()) return false;
                } else if (dynamic_cast<const Mask*>(component.get()) != nullptr) {
                    const Vec2 local = at->Rect().ToWorld().Inverse().Apply(point);
                    if (!at->Rect().LocalBounds().Contains(local)) return false;
                }
            }
        return true;
    }

    Vec2 pixel_;
    const Canvas* canvas_ = nullptr;  // the latest one, and the point in its units
    Vec2 point_;
    std::vector<Hit> hits_;
};

// A component that wants touches. The pointer is good for as long as the handle reaches the component.
struct Holder {
    Ref<Component> component;
    TouchReceiver* receiver = nullptr;

    bool IsThere() const {
        const Component* one = component.Live();
        return one != nullptr && one->IsActiveAndEnabled();
    }
    bool operator==(const Holder& other) const { return receiver == other.receiver && component == other.component; }
};

// The first one on this object or above it that `agrees`.
template <class F>
Holder FindHolder(Object* from, F agrees) {
    for (Object* at = from; at != nullptr; at = at->Parent())
        for (const auto& component : at->Components()) {
            auto* receiver = dynamic_cast<TouchReceiver*>(component.get());
            if (receiver == nullptr || !component->HasStarted()) continue;
            const Holder holder{component.get(), receiver};
            if (holder.IsThere() && agrees(*receiver)) return holder;
        }
    return {};
}

Holder HolderAt(Object* object) {
    return FindHolder(object, [](TouchReceiver&) { return true; });
}

// A finger that is down, and who has it.
struct Press {
    int finger = 0;
    Ref<Object> object;
    Holder holder;
    bool isDrag = false;
    bool isTooHasty = false;
};

// Where a finger was lifted last. A quick second tap there is meant for what the first one found: whatever has
// appeared, slid in or been uncovered since takes none for a moment.
class LastSpot {
  public:
    Vec2 Position() const { return position_; }

    // Once a frame.
    void Watch() {
        if (!IsFresh()) return;
        if (const Holder now = HolderAt(Pointer::TopAt(position_)); !(now == present_)) {
            present_ = now;
            changedAt_ = Time::Now();
        }
    }

    // A tap on nobody, such as one that turns a page, is meant as it is.
    bool IsTooHasty(Vec2 position, const Holder& wanted) const {
        const bool isThere = (position - position_).Length() < Reach * Screen::Size().y;
        const bool hasChanged = Time::Now() - changedAt_ < SecondsOfHaste;
        return wanted.receiver != nullptr && IsFresh() && isThere && hasChanged && !(wanted == meant_);
    }

    // Before whoever was tapped acts. Taps that came too hastily go on with what they were meant for. A tap during
    // which the place has changed was meant for what was there before.
    void Lift(const Touch& touch, const Press& press) {
        position_ = touch.position;
        liftedAt_ = Time::Now();
        present_ = HolderAt(Pointer::TopAt(touch.position));
        if (press.isTooHasty) return;
        const bool isTap = !press.isDrag && liftedAt_ - touch.since < SecondsBetweenTaps;
        const bool hasChanged = isTap && !(HolderAt(Pointer::TopAt(touch.start)) == press.holder);
        meant_ = hasChanged ? press.holder : present_;
        changedAt_ = hasChanged ? liftedAt_ : Never;
    }

  private:
    static constexpr double Never = -1e6;
    static constexpr double SecondsBetweenTaps = 0.3;
    static constexpr double SecondsOfHaste = 0.8;  // whoever goes on tapping after that means it
    static constexpr float Reach = 0.1f;           // of the screen's height

    bool IsFresh() const { return Time::Now() - liftedAt_ < SecondsBetweenTaps; }

    Vec2 position_{-1e6f, -1e6f};
    double liftedAt_ = Never;
    Holder meant_, present_;
    double changedAt_ = Never;
};
LastSpot lastSpot;
std::vector<Press> presses;
std::vector<Ref<Button>> tapped;

TouchReceiver::Event EventOf(const Touch& touch) {
    return {touch.finger, touch.position, touch.start, touch.moved};
}

// Whoever wants the drag gets it, and nobody is asked again.
void OfferDrag(Press& press, const TouchReceiver::Event& event) {
    if (press.isDrag) return;
    const Holder taker = FindHolder(press.object.Get(), [&](TouchReceiver& one) { return one.WantsDrag(event); });
    if (taker.receiver == nullptr) return;
    press.isDrag = true;
    if (taker == press.holder) return;
    const Holder former = std::exchange(press.holder, taker);
    if (former.IsThere()) former.receiver->TouchCancelled(event);
    taker.receiver->TouchBegan(event);
}

// Where the finger came down; it may have moved on in the same frame.
void Begin(const Touch& touch) {
    Press press;
    press.finger = touch.finger;
    press.object = Pointer::TopAt(touch.start);
    const TouchReceiver::Event event{touch.finger, touch.start, touch.start, {}};
    OfferDrag(press, event);
    if (!press.isDrag) {
        press.holder = HolderAt(press.object.Get());
        press.isTooHasty = lastSpot.IsTooHasty(touch.start, press.holder);
        if (press.holder.receiver != nullptr) press.holder.receiver->TouchBegan(event);
    }
    presses.push_back(press);
}

void Move(Press& press, const Touch& touch) {
    if (touch.moved == Vec2{}) return;
    const TouchReceiver::Event event = EventOf(touch);
    OfferDrag(press, event);
    if (press.holder.IsThere()) press.holder.receiver->TouchMoved(event);
}

void End(const Press& press, const Touch& touch) {
    if (!press.holder.IsThere()) return;
    const bool clicked = !press.isDrag && !press.isTooHasty && HolderAt(Pointer::TopAt(touch.position)) == press.holder;
    press.holder.receiver->TouchEnded(EventOf(touch), clicked);
}

}  // namespace

std::vector<Object*> Pointer::AllAt(Vec2 screenPoint) {
    const HitSearch search(screenPoint);
    std::vector<Object*> objects;
    for (const Hit& hit : search.Hits()) objects.push_back(hit.object);
    return objects;
}

Object* Pointer::TopAt(Vec2 screenPoint) {
    const HitSearch search(screenPoint);
    return search.Hits().empty() ? nullptr : search.Hits().front().object;
}

Vec2 Pointer::ToLocal(const Object& object, Vec2 screenPoint) {
    const Canvas* canvas = object.GetCanvas();
    const Vec2 world = canvas == nullptr ? screenPoint : canvas->FromScreen(screenPoint);
    return object.Rect().ToWorld().Inverse().Apply(world);
}

Vec2 Pointer::ToScreen(const Object& object, Vec2 localPoint) {
    const Vec2 world = object.Rect().ToWorld().Apply(localPoint);
    const Canvas* canvas = object.GetCanvas();
    return canvas == nullptr ? world : canvas->ToScreen(world);
}

Vec2 Pointer::LastLift() {
    return lastSpot.Position();
}

bool Pointer::IsUsable(const Object& object) {
    for (const Object* at = &object; at != nullptr; at = at->Parent())
        if (const Group* group = at->Get<Group>(); group != nullptr && group->IsEnabled() && !group->IsInteractable())
            return false;
    return true;
}

void Pointer::MakeTarget(Object& object) {
    Graphic* graphic = object.Get<Graphic>();
    if (graphic == nullptr) {
        graphic = &object.Add<Image>();
        graphic->SetAlpha(0);
    }
    graphic->SetTarget(true);
}

void Pointer::Dispatch(std::span<const Touch> touches) {
    lastSpot.Watch();
    for (const Touch& touch : touches) {
        // What a receiver does may end the touches of all, so each one is looked up anew.
        const auto find = [&] { return std::ranges::find(presses, touch.finger, &Press::finger); };
        if (touch.began) {
            if (const auto old = find(); old != presses.end()) presses.erase(old);
            Begin(touch);
        }
        if (const auto press = find(); press != presses.end()) {
            Press moving = *press;
            Move(moving, touch);
            if (const auto still = find(); still != presses.end()) *still = moving;
        }
        if (!touch.ended) continue;
        const auto press = find();
        if (press == presses.end()) continue;
        const Press ending = *press;
        presses.erase(press);
        lastSpot.Lift(touch, ending);
        End(ending, touch);
    }
}

void Pointer::RememberTap(Button& button) {
    tapped.push_back(&button);
}

void Pointer::ClearTaps() {
    for (const Ref<Button>& button : tapped)
        if (button) button->tapped_ = false;
    tapped.clear();
}

void Pointer::Reset() {
    presses.clear();
    lastSpot = {};
    ClearTaps();
}
