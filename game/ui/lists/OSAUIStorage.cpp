/*
 * Fills the cells of a storage box and enlarges them on phones. A model holds a box and a place in
 * it rather than the unit, so the unit is looked up at each fill and a changed box shows after
 * NotifyChanged. On top of the unit a cell may show the cursor and a preview of the unit that
 * would land there.
 */
#include "game/ui/lists/OSAUIStorage.h"

#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/save/SaveData.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr int LevelLine = 37;
constexpr float UnitPreviewSize = 100;
constexpr float ChangerPreviewSize = 70;
constexpr Color FaintedForGood{1, 0.3f, 0.3f, 1};
constexpr float PhoneCellGrowth = 1.65f;
constexpr float SoftCursorAlpha = 0.6f;

SpritePtr PreviewOf(const UnitPtr& unit) {
    // No unit, or one without data, gives no picture.
    const DatabaseMonsters::Entry* species = unit ? unit->GetData() : nullptr;
    return species ? Cache::GetPreview(*species) : nullptr;
}

// Switches the parts on or off for either case first, since the cell may have shown a filled place
// before an empty one, or the reverse.
void ShowUnit(OSA_ViewHolder_UIStorage& views, const UnitPtr& unit) {
    const bool isFilled = unit != nullptr;
    views.tagNickname->SetActive(isFilled);
    views.tagLevel->SetActive(isFilled);
    views.imagePreview->Owner().SetActive(isFilled);
    views.labelNickname->SetEnabled(isFilled);
    views.labelLevel->SetEnabled(isFilled);
    // The border is optional in the layout. `isFilled` has to come first, as it keeps an empty
    // place from reaching through a null unit.
    if (views.borderCosmic) views.borderCosmic->SetActive(isFilled && unit->IsCosmic());
    // The old texts stay in the labels of an empty place, but hidden.
    if (!isFilled) return;
    views.labelNickname->SetText(Text::Upper(unit->GetNickname()));
    views.labelLevel->SetText(
        Text::Replace(GameStrings::Get("ui/team", LevelLine), "[value]", std::to_string(unit->level)));
    IconDisplay::Show(*views.imagePreview, PreviewOf(unit), UnitPreviewSize);
    views.imagePreview->SetColor(unit->IsPermanentlyFainted(SaveData::current.get()) ? FaintedForGood : Color{});
    views.imagePreview->Rect().SetScale(1);
}

// On phones the name fills its tag.
void LayOutNickname(Rectangle& label) {
    // The anchors span the tag and the offsets leave 20 free on the left and right, so a tag 200
    // wide gets a label 160 wide.
    label.SetAnchors({0, 0}, {1, 1});
    label.SetPosition({0, 0.2f});
    label.SetSizeOffset({-40, 31});
    label.SetOffsetMin({20, -15});
    label.SetOffsetMax({-20, 15});
}

}  // namespace

// Fingers want larger cells, three in a line.
void OSAUIStorage::Created() {
    // The base registers the fill; without this call no cell would be written.
    RecyclingList::Created();
    if (!Configuration::IsGameplayPlatformMobile()) return;
    ListView& list = List();
    Rectangle& cell = list.rowTemplate->Rect();
    // The cell grows in size and the slot inside it in scale, by the same factor, so they keep
    // fitting: a cell 100 wide becomes 165.
    cell.SetSize(cell.Size() * PhoneCellGrowth);
    list.rowTemplate->Find("Views/slot")->Rect().SetScale(PhoneCellGrowth);
    list.perLine = 3;
    list.spacing = {70, 100};
    list.side = 10;
    list.before = list.after = 60;
    list.reach = 54;
}

void OSAUIStorage::UpdateViewsHolder(OSA_ViewHolder_UIStorage& views, const OSA_ItemModel_UIStorage& model) {
    const auto& units = model.box->units;
    // A negative index turns into a huge number here, so it fails the check below like one past
    // the end, and the place is shown as empty.
    const auto index = static_cast<size_t>(model.index);
    ShowUnit(views, index < units.size() ? units[index] : nullptr);
    views.cursor->Owner().SetActive(model.selected || model.halfSelected);
    // The half selection wins where both flags are set: the cursor then has an alpha of 0.6.
    views.cursor->SetColor(Color{}.WithAlpha(model.halfSelected ? SoftCursorAlpha : 1));
    views.changer->SetActive(model.incomingChange);
    if (model.incomingChange) {
        IconDisplay::Show(*views.changerPreview, PreviewOf(model.incomingChangeUnit), ChangerPreviewSize);
        views.changerPreview->Rect().SetScale(1);
    }
    if (Configuration::IsGameplayPlatformMobile()) LayOutNickname(views.labelNickname->Rect());
}
