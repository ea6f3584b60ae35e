/*
 * Gives the older screens their dialogs, button bindings, lists and party cards. Clicks pass
 * through Bind, which drops them once LEAVING_SCENE is set, and dialog answers pass through
 * WhileThere, which drops them once the screen is gone.
 */
#include "game/menus/older/OlderScreen.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/interface/Button.h"
#include "game/save/SaveData.h"
#include "game/ui/GenericConfirmation.h"

// Keeps a Ref instead of a bare pointer, because a dialog can outlast the screen that asked. An
// empty action is allowed and does nothing.
OlderScreen::Action OlderScreen::WhileThere(Action action) {
    return [screen = Ref<OlderScreen>(this), action = std::move(action)] {
        if (screen.Live() != nullptr && action) action();
    };
}

void OlderScreen::Tell(std::string_view message, std::string_view button, Action answered) {
    GenericConfirmation::CreateOK(message, button, WhileThere(std::move(answered)));
}

void OlderScreen::Ask(std::string_view message, std::string_view yesText, std::string_view noText, Action yes,
                      Action no) {
    GenericConfirmation::CreateYesNo(message, yesText, noText, WhileThere(std::move(yes)), WhileThere(std::move(no)));
}

void OlderScreen::Bind(Object& object, Action pressed) {
    Button& button = object.GetOrAdd<Button>();
    // A row that is filled again is bound again. Without this, a row that went from item 2 to item
    // 9 would report both.
    button.ClearClicks();
    button.OnClick([this, pressed = std::move(pressed)] {
        if (!LEAVING_SCENE) pressed();
    });
}

void OlderScreen::BindNames(const Object& parent, std::function<void(const std::string&)> pressed) {
    // The name is copied at binding, so renaming the child later doesn't change what it reports.
    for (Object* child : parent.Children()) Bind(*child, [pressed, name = child->Name()] { pressed(name); });
}

void OlderScreen::BindCards(const std::vector<Ref<PartyUnitSlot>>& cards, std::function<void(int32_t)> pressed) {
    for (size_t i = 0; i < cards.size(); ++i)
        Bind(cards[i]->Owner(), [pressed, i] { pressed(static_cast<int32_t>(i)); });
}

void OlderScreen::FillList(ListView& list, size_t count, std::function<void(Object&, size_t)> fill,
                           std::function<void(size_t)> pressed) {
    list.OnFill([this, fill = std::move(fill), pressed = std::move(pressed)](Object& row, int index) {
        const auto item = static_cast<size_t>(index);
        fill(row, item);
        Bind(row, [pressed, item] { pressed(item); });
    });
    list.SetCount(static_cast<int>(count));
}

void OlderScreen::ShowParty(const std::vector<Ref<PartyUnitSlot>>& cards) {
    const std::vector<UnitPtr>& party = SaveData::current->party.units;
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->Owner().SetActive(i < party.size());
        if (i < party.size()) cards[i]->Populate(*party[i]);
    }
}

std::string OlderScreen::CategoryOf(std::string_view name) {
    constexpr std::string_view Known[] = {"consumable", "trap", "core", "collectible", "special"};
    // " Trap " becomes "trap" and is known; a word outside the list gives an empty string.
    const std::string category = Text::LowerAscii(Text::Trim(name));
    return std::ranges::find(Known, category) != std::end(Known) ? category : "";
}
