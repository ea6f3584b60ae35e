#pragma once

#include <string>
#include <vector>

#include "engine/graphics/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"
#include "game/core/Utilities.h"

// Small operations on rectangles and objects that screens share.
namespace Utilities {

// Places and scales by a name of one's own, kept for the whole run. Restoring an unknown name changes nothing; asked
// for, it is the origin and the plain scale.
void RecordAnchoredPosition(const Object& rectangle, const std::string& id);
void RestoreAnchoredPosition(Object& rectangle, const std::string& id);
bool HasRecordedAnchoredPosition(const std::string& id);
Vec2 GetRecordedAnchoredPositonn(const std::string& id);
void RecordLocalScale(const Object& rectangle, const std::string& id);
void RestoreLocalScale(Object& rectangle, const std::string& id);
Vec2 GetRecordedLocalScale(const std::string& id);

void TranslateAnchoredPosition(Object& rectangle, int x, int y);
inline void TranslateAnchoredPositionX(Object& rectangle, int x) {
    TranslateAnchoredPosition(rectangle, x, 0);
}
inline void TranslateAnchoredPositionY(Object& rectangle, int y) {
    TranslateAnchoredPosition(rectangle, 0, y);
}

inline void QQ_ACTIVATE(Object& object) {
    object.SetActive(true);
}
inline void QQ_ACTIVATE(const Component& element) {
    element.Owner().SetActive(true);
}
inline void QQ_DEACTIVATE(Object& object) {
    object.SetActive(false);
}
inline void QQ_DEACTIVATE(const Component& element) {
    element.Owner().SetActive(false);
}
inline void QQ_DISABLE(Component& element) {
    element.SetEnabled(false);
}
inline void QQ_ANCHOR_ZERO(Object& rectangle) {
    rectangle.Rect().SetPosition({});
}
inline void QQ_ANCHOR_ZERO(const Component& element) {
    element.Rect().SetPosition({});
}
void QQ_SIZE(const Component& element, float width, float height);
// Detaches and destroys the first hundred.
void QQ_CLEAR_CHILDREN(Object& parent);
// Nothing for no sprite.
Vec2 GetOriginalSpriteSize(const SpritePtr& sprite);

// Puts all children before the first ignored one into a new object that fills the parent, so that they can be scaled as
// one. The ignored ones stand last in their templates, and stay above.
Object& MoveAllChildrenIntoContainer(Object& parent, const std::vector<Object*>& ignored = {});

}  // namespace Utilities
