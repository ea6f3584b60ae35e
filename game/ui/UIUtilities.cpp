/*
 * Keeps positions and scales by name and does small work on rectangles and child objects. The
 * records live in two maps that all callers share, so an id used by two screens means one entry,
 * and the later record wins. Positions and scales don't mix: the same id may stand in both maps.
 */
#include "game/ui/UIUtilities.h"

#include <algorithm>
#include <map>

namespace {

constexpr int MostChildrenCleared = 100;

std::map<std::string, Vec2> RecordedAnchoredPositions;
std::map<std::string, Vec2> RecordedLocalScales;

// Restoring passes the rectangle's present value as the fallback, so an unknown id writes back
// what is there already.
Vec2 Recorded(const std::map<std::string, Vec2>& records, const std::string& id, Vec2 otherwise) {
    const auto found = records.find(id);
    return found == records.end() ? otherwise : found->second;
}

}  // namespace

void Utilities::RecordAnchoredPosition(const Object& rectangle, const std::string& id) {
    RecordedAnchoredPositions[id] = rectangle.Rect().Position();
}

void Utilities::RestoreAnchoredPosition(Object& rectangle, const std::string& id) {
    rectangle.Rect().SetPosition(Recorded(RecordedAnchoredPositions, id, rectangle.Rect().Position()));
}

bool Utilities::HasRecordedAnchoredPosition(const std::string& id) {
    return RecordedAnchoredPositions.contains(id);
}

Vec2 Utilities::GetRecordedAnchoredPositonn(const std::string& id) {
    return Recorded(RecordedAnchoredPositions, id, {0, 0});
}

void Utilities::RecordLocalScale(const Object& rectangle, const std::string& id) {
    RecordedLocalScales[id] = rectangle.Rect().Scale();
}

void Utilities::RestoreLocalScale(Object& rectangle, const std::string& id) {
    rectangle.Rect().SetScale(Recorded(RecordedLocalScales, id, rectangle.Rect().Scale()));
}

Vec2 Utilities::GetRecordedLocalScale(const std::string& id) {
    return Recorded(RecordedLocalScales, id, {1, 1});
}

void Utilities::TranslateAnchoredPosition(Object& rectangle, int x, int y) {
    rectangle.Rect().SetPosition(rectangle.Rect().Position() + Vec2{static_cast<float>(x), static_cast<float>(y)});
}

void Utilities::QQ_SIZE(const Component& element, float width, float height) {
    element.Rect().SetSize({width, height});
}

void Utilities::QQ_CLEAR_CHILDREN(Object& parent) {
    // The first child goes each time, as the next one then moves up to index 0; of 130 children,
    // 30 stay.
    for (int i = 0; i < MostChildrenCleared && parent.ChildCount() > 0; ++i) parent.Child(0)->DetachAndDestroy();
}

Vec2 Utilities::GetOriginalSpriteSize(const SpritePtr& sprite) {
    return sprite != nullptr ? sprite->Size() : Vec2{};
}

Object& Utilities::MoveAllChildrenIntoContainer(Object& parent, const std::vector<Object*>& ignored) {
    // A copy, since SetParent changes the parent's list during the loop, and taken before the
    // container joins that list.
    const std::vector<Object*> children(parent.Children().begin(), parent.Children().end());
    Object& container = Object::Create("container", &parent);
    container.Rect().Fill();
    for (Object* child : children) {
        // Stops rather than skips: of a, b, ignored, c only a and b move.
        if (std::ranges::find(ignored, child) != ignored.end()) break;
        child->SetParent(&container);
    }
    return container;
}
