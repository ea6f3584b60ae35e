/*
 * Looks up elementName in the device's profile when the object starts and applies the scale and
 * canvas values found there; unlisted names change nothing.
 */
#include "game/ui/screen/UIAdapter.h"

#include "engine/scene/Canvas.h"
#include "game/ui/screen/ResolutionProfiles.h"

void UIAdapter::Declare(Fields<UIAdapter>& fields) {
    fields("elementName", &UIAdapter::elementName);
}

void UIAdapter::Started() {
    const auto& elements = ResolutionProfiles::GetCurrentProfile().values;
    const auto found = elements.find(elementName);
    if (found == elements.end()) return;
    const ResolutionProfiles::Values& values = found->second;
    // Entries of canvases name no scale.
    if (values.scaleX != 0) Rect().SetScale({values.scaleX, values.scaleY});
    Canvas* canvas = Owner().Get<Canvas>();
    if (canvas == nullptr) return;
    // A factor takes precedence over canvasFit, whose 0 is a real setting: the iPad's
    // "dialogue_canvas" uses it.
    if (values.canvasScaleFactor > 0) return canvas->ScaleBy(values.canvasScaleFactor);
    canvas->ScaleToMatch(values.canvasFit);
}
