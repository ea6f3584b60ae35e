/*
 * Shows an element's name and face on a badge, with a sound and a short pulse. The element is
 * remembered only when both its face and its name are found.
 */
#include "game/battle/scene/UIZurovElementIndicator.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/tween/Tween.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"

namespace {

// In the order of their lines in "ui/storage".
constexpr std::string_view Elements[] = {"fire", "water", "wind", "plant", "mineral", "electric", "ghost"};
constexpr int FirstLine = 69;

}  // namespace

void UIZurovElementIndicator::Declare(Fields<UIZurovElementIndicator>& fields) {
    fields("selfRT", &UIZurovElementIndicator::selfRT);
    fields("label", &UIZurovElementIndicator::label);
    fields("faceDisplay", &UIZurovElementIndicator::faceDisplay);
    fields("faceList", &UIZurovElementIndicator::faceList);
}

void UIZurovElementIndicator::SetupElement(const DatabaseElements::Entry* element) {
    // Placed and shown even without an element; the badge then keeps its earlier face and name.
    selfRT->Rect().SetPosition({160, -100});
    Owner().SetActive(true);
    if (element == nullptr) return;
    const std::string id = Text::LowerAscii(element->id);
    const auto face =
        std::ranges::find_if(faceList, [&id](const SpritePtr& one) { return one && one->name.ends_with(id); });
    const auto named = std::ranges::find(Elements, id);
    // Both are looked up before anything is changed, so face, name and current element stay in
    // step.
    if (face == faceList.end() || named == std::end(Elements)) return;

    currentElement_ = element;
    label->SetText(GameStrings::Get("ui/storage", FirstLine + static_cast<int>(named - std::begin(Elements))));
    faceDisplay->SetSprite(*face);
    faceDisplay->UseNativeSize();
    SFX::Play("beam");
    // Stops a pulse that still runs. It is found by the id that the next line gives to each
    // sequence.
    Tween::Kill(*this);
    Sequence(*this).SetId(*this).Append(Tween::Scale(*selfRT, 1.15f, 0.08)).Append(Tween::Scale(*selfRT, 1, 0.1));
}
