/*
 * Applies the current screen profile's settings for one element when its object is created.
 * Created finds the element by name and hands its groups of values to the functions that Groups
 * lists for them. Sizes and scales change just where their key is present, and an object without
 * the component concerned is passed over.
 */
#include "game/ui/screen/UIResolutionAdapter.h"

#include "engine/interface/LayoutGroup.h"
#include "engine/scene/Canvas.h"
#include "game/data/DatabaseResolutions.h"

namespace {

void Read(const Json& group, const char* key, float& value) {
    // A missing key leaves the layout's own value in place.
    if (group.Has(key)) value = group[key].Float();
}

void ChangeElement(Object& object, const Json& group) {
    LayoutElement* element = object.Get<LayoutElement>();
    if (element == nullptr) return;
    Read(group, "flexible_width", element->flexible.x);
    Read(group, "flexible_height", element->flexible.y);
}

void ChangeGrid(Object& object, const Json& group) {
    LayoutGroup* grid = object.Get<LayoutGroup>();
    if (grid == nullptr) return;
    Read(group, "cell_width", grid->cellSize.x);
    Read(group, "cell_height", grid->cellSize.y);
}

void ChangeCanvas(Object& object, const Json& group) {
    Canvas* canvas = object.Get<Canvas>();
    if (canvas != nullptr && group.Has("scale_factor")) canvas->ScaleBy(group["scale_factor"].Float());
}

void ChangeRectangle(Object& object, const Json& group) {
    Rectangle& rect = object.Rect();
    const auto whole = [&group](const char* key) { return static_cast<float>(group[key].Int()); };
    // Added to the place from the layout, so a second run would move the object again: x 100 with
    // a relative_x of 20 gives 120, then 140.
    rect.SetPosition(rect.Position() + Vec2{whole("relative_x"), whole("relative_y")});
    if (group.Has("width")) rect.SetWidth(whole("width"));
    if (group.Has("height")) rect.SetHeight(whole("height"));
}

constexpr std::pair<std::string_view, void (*)(Object&, const Json&)> Groups[] = {
    {"layout_element", ChangeElement},
    {"grid", ChangeGrid},
    {"canvas_scaler", ChangeCanvas},
    {"rect_transform", ChangeRectangle},
};

}  // namespace

void UIResolutionAdapter::Declare(Fields<UIResolutionAdapter>& fields) {
    fields("elementName", &UIResolutionAdapter::elementName);
}

void UIResolutionAdapter::Created() {
    const Json* element = DatabaseResolutions::GetCurrentProfile().elements.Find(elementName);
    if (element == nullptr) return;
    for (const auto& [name, group] : element->Members()) {
        for (const auto& [known, change] : Groups) {
            // A group whose name is not in Groups is skipped without a message.
            if (name == known) change(Owner(), group);
        }
    }
}
