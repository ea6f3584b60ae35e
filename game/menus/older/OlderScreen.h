#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/interface/ListView.h"
#include "game/menus/EventScreen.h"
#include "game/ui/parts/FaderLayer.h"
#include "game/ui/widgets/PartyUnitSlot.h"

// What the older screens share. They are clicked rather than steered with a cursor, speak through the older dialog, and
// ignore their buttons once they are leaving. Nothing in the game opens them any more.
class OlderScreen : public EventScreen {
  public:
    bool LEAVING_SCENE = false;

  protected:
    using Action = std::function<void()>;
    static constexpr Color Black{0, 0, 0, 1};

    // Answers come only while the screen is there.
    void Tell(std::string_view message, std::string_view button = "OK", Action answered = nullptr);
    void Ask(std::string_view message, std::string_view yesText, std::string_view noText, Action yes,
             Action no = nullptr);

    // Each child of `parent` that stops touches hands its own name to `pressed`; the cards of a row their place.
    void BindNames(const Object& parent, std::function<void(const std::string& name)> pressed);
    void BindCards(const std::vector<Ref<PartyUnitSlot>>& cards, std::function<void(int32_t index)> pressed);
    // Shows so many rows, whose template is a button.
    void FillList(ListView& list, size_t count, std::function<void(Object& row, size_t item)> fill,
                  std::function<void(size_t item)> pressed);
    // Cards beyond the party are hidden.
    static void ShowParty(const std::vector<Ref<PartyUnitSlot>>& cards);
    // In lower case; empty when the older screens don't know it.
    static std::string CategoryOf(std::string_view name);

  private:
    Action WhileThere(Action action);
    void Bind(Object& button, Action pressed);
};
