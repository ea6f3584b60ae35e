/*
 * Runs the crafting screen as a small state machine: browse the grid, choose an amount, read the
 * message, and back to the grid. UpdateControl sends input to the handler of CURRENT_STATE; while
 * TRANSITIONING none is read, and a timed callback sets the next state. The cursor picks
 * desiredProduct, and SetAmount then redraws the ingredients and the amount from it. What can be
 * made, and the making itself, is left to Workshop working on the current save.
 */
#include "game/menus/shops/UICrafting.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/ChildViews.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/AmountInput.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/parts/Upcoming.h"
#include "game/ui/widgets/CoreAuraHolder.h"

namespace {

constexpr const char* CraftingTexts = "ui/crafting";
// Numbers of lines in the text table; entries without a value count on, so HintQuit is 5 and
// TooFewShardsButton 22.
enum CraftingLine {
    Title = 1,
    HintChoose = 4,
    HintQuit,
    HintCraft = 8,
    HintCancel,
    InBag = 14,
    MadeButton = 18,
    TooFewShards = 21,
    TooFewShardsButton
};

constexpr int CraftingVisorOrder = 20;
constexpr int GridColumns = 3;
constexpr float WaitingProductsAlpha = 0.5f;  // while the amount is chosen
constexpr Color NotNeeded{1, 1, 1, 0.35f}, Lacking{0.8f, 0, 0, 1}, Enough{1, 1, 1, 1};

// Holding 3 of 5 needed shows "3/5" in red with the icon in full colour; a shard that isn't needed
// fades altogether. The icon is looked up by the line's object name, which is therefore the
// shard's id.
void ShowShard(const Object& line, int32_t owned, int64_t needed) {
    const Color color = needed <= 0 ? NotNeeded : owned < needed ? Lacking : Enough;
    ChildViews::SetText(line, "value", fmt::format("{}/{}", owned, needed));
    ChildViews::SetText(line, "name", "");
    for (const char* label : {"value", "name"}) ChildViews::SetColor(line, label, color);
    ChildViews::SetIcon(line, "icon", Cache::GetItemIconSprite(line.Name()));
    ChildViews::SetColor(line, "icon", needed <= 0 ? NotNeeded : Enough);
}

}  // namespace

void UICrafting::Declare(Fields<UICrafting>& fields) {
    fields("fader", &UICrafting::fader);
    fields("state_showing", &UICrafting::state_showing);
    fields("state_hidden", &UICrafting::state_hidden);
    fields("osa_crafting", &UICrafting::osa_crafting);
    fields("productsWindow", &UICrafting::productsWindow);
    fields("ingredientsWindow", &UICrafting::ingredientsWindow);
    fields("buyWindow", &UICrafting::buyWindow);
    fields("auraHolder", &UICrafting::auraHolder).Optional();
    fields("mobileCraftButton", &UICrafting::mobileCraftButton);
    fields("mobileAmountLeft", &UICrafting::mobileAmountLeft);
    fields("mobileAmountRight", &UICrafting::mobileAmountRight);
    fields("mobileConfirm", &UICrafting::mobileConfirm);
}

void UICrafting::Open(const std::string& crafterID) {
    crafterData = DatabaseCrafters::GetEntry(crafterID);
    if (crafterData == nullptr) return CloseAsUnknown("crafter", crafterID);
    // The icons are requested here, ahead of the grid, which is filled 0.1 seconds into the
    // arrival.
    for (const Workshop::Product& product : crafterData->products) Upcoming::Icon(product.data, upcoming_);
    for (const std::string_view shard : Workshop::shardIDs) Upcoming::Icon(DatabaseItems::GetEntry(shard), upcoming_);
    CURRENT_STATE = State::TRANSITIONING;
    fader->SetColor({0, 0, 0, 0});
    visor = UIVisor::Open(Owner(), CraftingVisorOrder, "crafting", CraftingTexts, Title);
    ShowHints(HintChoose, HintQuit);
    PoseChange::Deactivate({buyWindow, mobileCraftButton});
    // Puts the windows in their hidden pose first, so that the arrival below starts from there.
    PoseChange::Put(*state_hidden, {productsWindow, ingredientsWindow});
    // The grid has to be filled before Browse runs at 1 second, because Browse shows the craft
    // button on mobile only if a product is chosen.
    PoseChange(*this)
        .Arrive(*state_showing, {productsWindow, ingredientsWindow}, 0.65, 0.2)
        .Insert(0, Tween::Fade(*fader, 0.7f, 0.8))
        .CallAt(0.1, [this] { FillGrid(); })
        .CallAt(1, [this] {
            Browse();
            ScreenInput::ShowBackButton(0.3f);
        });
    SFX::PlayGenericMenuOpen();
}

void UICrafting::UpdateControl() {
    if (CURRENT_STATE == State::BROWSING) return UpdateBrowsing();
    if (CURRENT_STATE == State::BUYING) return UpdateAmount();
    if (CURRENT_STATE == State::CONFIRMATION) ui_confirmation.UpdateControl();
}

// --- What is shown

void UICrafting::FillGrid() {
    osa_crafting->Data.clear();
    for (const Workshop::Product* product : Workshop(*SaveData::current).Offer(*crafterData))
        osa_crafting->Data.push_back({product});
    // With nothing to make there is no product to describe, so the window for it is switched off.
    ingredientsWindow->SetActive(!osa_crafting->Data.empty());
    productCursorIndex = 0;
    RefreshProductCursor();
}

void UICrafting::RefreshProductCursor() {
    // Select answers with the index it settled on, and that is kept, so callers may pass one that
    // lies outside the grid.
    productCursorIndex = osa_crafting->Select(productCursorIndex);
    // When there is nowhere to scroll, desiredProduct and the amount stay as they were.
    if (!osa_crafting->ScrollTo(productCursorIndex)) return;
    desiredProduct = osa_crafting->Data[static_cast<size_t>(productCursorIndex)].product;
    SetAmount(1);
}

// Every change of the amount comes through here, which keeps it between 1 and what MostOf allows
// and redraws both windows to match.
void UICrafting::SetAmount(int32_t amount) {
    const int32_t most = desiredProduct != nullptr ? Workshop(*SaveData::current).MostOf(*desiredProduct) : 1;
    desiredAmount = std::clamp(amount, 1, most);
    if (desiredProduct != nullptr) PopulateIngredientsWindow(*desiredProduct, desiredAmount);
    PopulateBuyWindow(desiredAmount);
}

void UICrafting::PopulateIngredientsWindow(const Workshop::Product& product, int32_t amount) {
    const DatabaseItems::Entry& item = *product.data;
    const Inventory& bag = SaveData::current->inventory;
    const std::string owned = std::to_string(bag.GetQuantity(&item));
    ChildViews::SetIcon(*ingredientsWindow, "icon", Cache::GetItemIconSprite(item));
    ChildViews::SetText(*ingredientsWindow, "label-name", item.GetLocalizedName());
    ChildViews::SetText(*ingredientsWindow, "label-description", item.GetLocalizedDescription());
    ChildViews::SetText(*ingredientsWindow, "label-owned",
                        Text::Replace(GameStrings::Get(CraftingTexts, InBag), "[amount]", owned));
    for (const std::string_view shard : Workshop::shardIDs) {
        // The shard's id is also the name of its line in the window; a shard without a line is
        // passed over.
        if (const Object* line = ingredientsWindow->Find(shard))
            ShowShard(*line, bag.GetQuantity(shard), Workshop::Needed(product, shard, amount));
    }
    CoreAuraHolder::Show(auraHolder.Get(), item.GetCoreAuraPrefabName());
}

void UICrafting::PopulateBuyWindow(int32_t amount) {
    ChildViews::SetText(*buyWindow, "label-amount", std::to_string(amount));
}

void UICrafting::ShowHints(int32_t confirmLine, int32_t backLine) {
    if (visor) visor->SetBottomBlocks({{"A", {CraftingTexts, confirmLine}}, {"B", {CraftingTexts, backLine}}});
}

// --- The grid

void UICrafting::Browse() {
    CURRENT_STATE = State::BROWSING;
    // Also redraws the bag's counts, which have changed if something was just made.
    SetAmount(1);
    ShowHints(HintChoose, HintQuit);
    if (Configuration::IsGameplayPlatformMobile() && desiredProduct != nullptr) Panel::Appear(*mobileCraftButton);
}

void UICrafting::UpdateBrowsing() {
    // Without a product the grid and the craft button are dead, but the player can still leave.
    if (desiredProduct != nullptr) {
        const int tapped = ScreenInput::TappedRow(*osa_crafting, &OSA_ViewHolder_UICrafting::buttonBase);
        const int step = ScreenInput::GridStep(GridColumns);
        // Forward steps are always passed on, backward ones only from a cursor above 0. At index 1
        // a step of -3 hands -2 to Select, which settles it.
        if (tapped >= 0 || step > 0 || (step < 0 && productCursorIndex > 0)) {
            productCursorIndex = (tapped >= 0 ? tapped : productCursorIndex) + step;
            SFX::PlayGenericCursorMove();
            return RefreshProductCursor();
        }
        if (ScreenInput::Confirm() || ScreenInput::Tapped(mobileCraftButton))
            return Workshop(*SaveData::current).CanCreateProduct(*desiredProduct, 1) ? OpenAmountWindow() : Refuse();
    }
    if (ScreenInput::Back()) Hide();
}

// --- The amount

void UICrafting::OpenAmountWindow() {
    CURRENT_STATE = State::TRANSITIONING;
    Panel::Leave(*mobileCraftButton);
    Panel::Dim(*productsWindow, WaitingProductsAlpha);
    SetAmount(1);
    PoseChange::Put(*state_hidden, {buyWindow});
    // Input resumes at 0.6 seconds, just after the window's move of 0.5, so the key press that
    // opened it can't confirm as well.
    PoseChange(*this).StateMove(*state_showing, {buyWindow}, 0.5).CallAt(0.6, [this] {
        CURRENT_STATE = State::BUYING;
    });
    ShowHints(HintCraft, HintCancel);
    SFX::PlayGenericSelect();
}

void UICrafting::UpdateAmount() {
    using enum ManagerInput::Direction;
    const int upright = AmountInput::StepBy(Down, Up);
    // The mobile buttons and the other amount input count only if up and down gave nothing, so one
    // update takes one of the two steps.
    const int step = upright != 0 ? upright : AmountInput::Step(mobileAmountLeft.Get(), mobileAmountRight.Get());
    if (step != 0) {
        SFX::PlayGenericCursorMove();
        return SetAmount(desiredAmount + step);
    }
    if (ScreenInput::Confirm() || ScreenInput::Tapped(mobileConfirm)) return Craft();
    if (ScreenInput::Back()) CloseAmountWindow();
}

void UICrafting::CloseAmountWindow() {
    SFX::PlayGenericBack();
    CURRENT_STATE = State::TRANSITIONING;
    Panel::Dim(*productsWindow, 1);
    // Browse waits until the window is gone, since it resets the amount shown in it to 1.
    PoseChange(*this).StateMove(*state_hidden, {buyWindow}, 0.35).CallAt(0.5, [this] { Browse(); });
}

void UICrafting::Craft() {
    // CreateProduct decides and acts in one call, so nothing on the screen has moved yet when it
    // refuses.
    if (!Workshop(*SaveData::current).CreateProduct(*desiredProduct, desiredAmount)) return Refuse();
    PoseChange::Put(*state_hidden, {buyWindow}, PoseChange::Activation::Deactivate);
    CURRENT_STATE = State::CONFIRMATION;
    // The text must be built before SetAmount below puts desiredAmount back to 1, or it would name
    // the wrong amount.
    ui_confirmation.Tell(desiredProduct->data->GetLocalizedReceive(desiredAmount),
                         {.text = GameStrings::Get(CraftingTexts, MadeButton),
                          .atOnce = [this] { Panel::Dim(*productsWindow, 1); },
                          .then = [this] { Browse(); }});
    SetAmount(1);
    SFX::PlayGenericSelect();
}

void UICrafting::Refuse() {
    // Reached from the grid and from the amount window, so the state is remembered and restored
    // once the message is closed.
    const State before = std::exchange(CURRENT_STATE, State::CONFIRMATION);
    ui_confirmation.Tell(GameStrings::Get(CraftingTexts, TooFewShards),
                         {.text = GameStrings::Get(CraftingTexts, TooFewShardsButton),
                          .then = [this, before] { CURRENT_STATE = before; }});
    SFX::Play("p1-ui-buzzer");
}

void UICrafting::Hide() {
    CURRENT_STATE = State::TRANSITIONING;
    PoseChange::Deactivate({buyWindow});
    Panel::Leave(*mobileCraftButton);
    if (visor) visor->Hide();
    PoseChange(*this)
        .StateMove(*state_hidden, {productsWindow, ingredientsWindow}, 0.4)
        .Insert(0, Tween::Fade(*fader, 0, 0.4))
        .CallAt(0.5, [this] {
            // Set at 0.5 seconds, after the windows and the fader have finished their 0.4, so that
            // closing doesn't cut the movement short.
            CURRENT_STATE = State::FINISHED;
            Close();
        });
    ScreenInput::HideBackButton(0.3f);
    SFX::PlayGenericMenuClose();
}
