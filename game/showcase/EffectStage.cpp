/*
 * Sets up a small field with two creatures and plays effects on it, either for somebody watching
 * or for pictures. Build checks the name and puts the scene together; Started then picks one of
 * three routines. All of them play into layer_, apart from the creatures and the caption, so that
 * clearing its children removes the effects and nothing else. The two routines that take pictures
 * collect them in a PictureSheet, write it under the scene's name and quit the program.
 */
#include "game/showcase/EffectStage.h"

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/graphics/Window.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/scene/Renderer.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/text/Label.h"
#include "game/data/EffectScripts.h"
#include "game/effects/EffectRegistry.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/foundation/assets/Cache.h"

namespace {

constexpr std::string_view AllEffects = "effects";
constexpr double StripStep = 0.1;
constexpr double SecondsAfterEnd = 0.5;
constexpr int MostPictures = 36;

// Where a creature stands, which is where its effects have their place.
constexpr Vec2 PlayerFoot{-320, 190};
constexpr Vec2 EnemyFoot{320, 430};
// The part of the screen that pictures show.
constexpr float ShownWidth = 0.68f;

// The box reaches from the bottom edge up to the share `top` of the height; with offsets of zero
// the anchors alone decide its size. The colour is dereferenced unchecked, so it has to be a valid
// hex text.
void AddBox(Object& parent, const char* name, const char* color, float top) {
    Object& box = Object::Create(name, &parent);
    box.Rect().SetAnchors({0, 0}, {1, top});
    box.Rect().SetOffsetMin({0, 0});
    box.Rect().SetOffsetMax({0, 0});
    box.Add<Image>().SetColor(*Color::FromHex(color));
}

double EndOf(const std::string& effect) {
    const EffectScript* script = EffectScripts::Find(effect);
    // An effect without a script counts as one second long, which makes 1.5 with the time added.
    return (script ? script->End() : 1) + SecondsAfterEnd;
}

// A tour takes precedence: while one is set, effects are played in turn even with `fast` or
// without a display.
bool WritesPictures() {
    const Options& options = Application::GetOptions();
    return options.tour.empty() && (options.fast || !Window::HasDisplay());
}

}  // namespace

bool EffectStage::Build(std::string_view name) {
    if (name != AllEffects && !name.starts_with("fx_")) return false;
    const std::vector<std::string> names = EffectRegistry::Names();
    // Names() is searched here so that the routines can rely on a registered effect. "effects"
    // isn't one itself and skips the search.
    if (name != AllEffects && std::ranges::find(names, name) == names.end()) return false;
    Object& stage = Object::Create("EffectStage");
    stage.Add<Canvas>();
    EffectStage& self = stage.Add<EffectStage>();
    self.name_ = name;
    self.BuildField();
    return true;
}

void EffectStage::BuildField() {
    // From back to front: each box covers the lower part of the one before, which leaves the sky
    // above 0.58 of the height and the hills between 0.44 and 0.58.
    AddBox(Owner(), "sky", "#8FCDF3", 1);
    AddBox(Owner(), "hills", "#A9D77C", 0.58f);
    AddBox(Owner(), "meadow", "#8BC763", 0.44f);
    PlaceBody("snoozel", false);
    PlaceBody("perfunk", true);
    Object& layer = Object::Create("effects", &Owner());
    layer.Rect().Fill();
    layer_ = &layer;

    Object& caption = Object::Create("caption", &Owner());
    caption.Rect().SetAnchors({0, 1}, {1, 1});
    caption.Rect().SetPivot({0.5f, 1});
    caption.Rect().SetPosition({0, -10});
    caption.Rect().SetSize({1900, 90});
    Label& label = caption.Add<Label>();
    label.SetFontSize(72);
    label.SetColor({0.16f, 0.18f, 0.3f, 1});
    caption_ = &label;
}

void EffectStage::PlaceBody(std::string_view species, bool isPlayer) {
    using Model = AssetDepot::MonsterSkeletonModelType;
    // The player's creature is seen from behind and the other from the front, as in a battle.
    const auto data = AssetDepot::RetrieveMonsterSkeleton(species, isPlayer ? Model::Scaled_Back : Model::Scaled_Front,
                                                          false, isPlayer);
    // The field does without a body that can't be found. Effects take their place from the foot
    // constants and don't need it.
    if (data == nullptr) return;
    Object& body = Object::Create(std::string(species), &Owner());
    body.Rect().SetAnchors({0.5f, 0}, {0.5f, 0});
    body.Rect().SetPivot({0.5f, 0});
    body.Rect().SetPosition(isPlayer ? PlayerFoot : EnemyFoot);
    body.Rect().SetScale(100);
    SkeletonGraphic& graphic = body.Add<SkeletonGraphic>();
    graphic.SetData(data);
    graphic.Play("idle", true);
}

void EffectStage::Started() {
    if (!WritesPictures())
        Start([this] { return PlayInTurn(); });
    else if (name_ == AllEffects)
        Start([this] { return TakeAll(); });
    else
        Start([this] { return TakeStrip(); });
}

void EffectStage::Play(const std::string& effect, bool isPlayer) {
    const Vec2 foot = isPlayer ? PlayerFoot : EnemyFoot;
    // The last argument is the direction, mirrored for the enemy's side. Play may give nothing
    // back, hence the test before the side is noted.
    if (const Ref<QuickFX> playing = QuickFX::Play(effect, *layer_, foot.x, foot.y, isPlayer ? 1.0f : -1.0f))
        playing->onPlayer = isPlayer;
}

Routine EffectStage::PlayInTurn() {
    const std::vector<std::string> names =
        name_ == AllEffects ? EffectRegistry::Names() : std::vector<std::string>(1, name_);
    for (size_t i = 0;; i++) {
        // Each effect gets two turns before the next one, and the list starts over at its end.
        // With three names, turns 0 and 1 show the first, 2 and 3 the second, and 6 the first
        // again; even turns are the player's.
        const std::string& effect = names[i / 2 % names.size()];
        caption_->SetText(effect);
        Play(effect, i % 2 == 0);
        const double seconds = EndOf(effect) + SecondsAfterEnd;
        co_await Seconds(seconds);
        layer_->DestroyChildren();
    }
}

Routine EffectStage::TakeStrip() {
    constexpr int Columns = 8, Shrinking = 5;
    PictureSheet sheet(Columns, Shrinking, ShownWidth);
    caption_->SetText(name_);
    Play(name_, true);
    Play(name_, false);
    // A script that ends at 1.25 lasts 1.75 with the added time, which makes 17 whole steps and
    // one more, so 18 pictures. Long effects are cut off after 36, about 3.6 seconds.
    const int count = std::min(MostPictures, static_cast<int>(EndOf(name_) / StripStep) + 1);
    for (int i = 0; i < count; i++) {
        co_await Seconds(StripStep);
        // The capture waits until the frame is drawn, or it wouldn't show the state that this step
        // has reached.
        co_await EndOfFrame();
        sheet.Add(Renderer::Capture());
    }
    sheet.Write(name_);
    Screen::Quit();
}

bool EffectStage::ShowsSomething() const {
    constexpr float Faint = 0.3f;
    // Only images count, and only above the faint limit, so the last remains of a fade don't
    // stretch the time in which an effect is held to be visible.
    return std::ranges::any_of(layer_->Collect<Image>(),
                               [](const Image* image) { return image->GetColor().a > Faint; });
}

// Each effect is played twice: once to see when it shows something, once for its pictures.
Routine EffectStage::TakeAll() {
    constexpr double Moments[] = {0.15, 0.45, 0.75};
    constexpr int Columns = 9, Shrinking = 6;
    PictureSheet sheet(Columns, Shrinking, ShownWidth);
    const std::vector<std::string> names = EffectRegistry::Names();
    for (const std::string& effect : names) {
        caption_->SetText(effect);
        Play(effect, true);
        const double end = EndOf(effect);
        // Start values for an effect that never shows anything: `first` stays at the end and
        // `last` at 0, so the span below becomes 0 and all three pictures are taken at the end.
        double first = end, last = 0;
        for (double now = 0; now < end; now += Time::Delta()) {
            co_await NextFrame();
            if (!ShowsSomething()) continue;
            first = std::min(first, now);
            last = now;
        }
        layer_->DestroyChildren();

        Play(effect, true);
        Play(effect, false);
        double now = 0;
        for (const double part : Moments) {
            // The moments are shares of the visible time. An effect seen from 0.2 to 1.2 seconds
            // is taken at 0.35, 0.65 and 0.95, with waits of 0.35, 0.3 and 0.3, since each wait
            // counts from the moment before.
            const double moment = first + std::max(last - first, 0.0) * part;
            const double wait = moment - now;
            co_await Seconds(wait);
            co_await EndOfFrame();
            sheet.Add(Renderer::Capture());
            now = moment;
        }
        layer_->DestroyChildren();
        co_await NextFrame();
        // Done after each effect, so that what was loaded for one doesn't pile up over the whole
        // list. The frame before it comes after the layer was emptied.
        Cache::ClearGFX(true);
    }
    sheet.Write(name_);
    Screen::Quit();
}
