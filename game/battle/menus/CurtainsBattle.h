/*
 * Gives the menus for skills, capture, items and team a call each that brings in their own panels.
 * These calls share the private Show, which puts away whatever was there before.
 */
#pragma once

#include <array>
#include <functional>
#include <initializer_list>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// The coloured panels that slide in from the sides behind a menu of the battle. One menu's are there at a time.
class CurtainsBattle : public Registered<CurtainsBattle> {
  public:
    static void Declare(Fields<CurtainsBattle>& fields);
    using Action = std::function<void()>;

    void ShowSkills(float seconds, Action done = nullptr) { Show({skillsRIGHT}, seconds, std::move(done)); }
    void ShowCapture(float seconds, Action done = nullptr) {
        Show({captureLEFT, captureRIGHT}, seconds, std::move(done));
    }
    void ShowItems(float seconds, Action done = nullptr) { Show({itemsLEFT, itemsRIGHT}, seconds, std::move(done)); }
    void ShowTeam(float seconds, Action done = nullptr) { Show({teamLEFT}, seconds, std::move(done)); }
    void HideAllCurtains(float seconds, Action done = nullptr);
    void ResetAllCurtains();

    Ref<Object> skillsRIGHT, captureLEFT, captureRIGHT, itemsLEFT, itemsRIGHT, teamLEFT;
    // How far from x = 0 a panel waits, to the right or, negated, to the left.
    int32_t hiddenDistance = 1000;

  private:
    // Built anew on each call of Panels, so it holds the current objects and distance and owns
    // nothing.
    struct Panel {
        Object* object;
        float hiddenX;
    };
    // A new panel has to be added here as well, or it is neither reset nor hidden.
    std::array<Panel, 6> Panels() const;
    static void Reset(const Panel& panel);
    void Show(std::initializer_list<Ref<Object>> panels, float seconds, Action done);
};
