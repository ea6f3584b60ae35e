#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Image.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/text/Label.h"
#include "game/save/creature/Unit.h"
#include "game/ui/widgets/UIWidget.h"
#include "game/ui/widgets/WidgetSlotCore.h"
#include "game/ui/widgets/WidgetStatsUnit.h"

// Everything about one creature: its body, stats, skills and cores. It has two views, one to look at and choose from,
// one to change the cores, and a cursor for each.
class WidgetInfoUnit : public Registered<WidgetInfoUnit, UIWidget> {
  public:
    static void Declare(Fields<WidgetInfoUnit>& fields);
    // Told whether a tap moved the cursor.
    using OnCoreSlotChangedAction = std::function<void(bool byTap)>;

    enum class View { Home, Cores };
    // The places of the home view's cursor.
    enum HomeButton { Skills, Cores, Main, Nickname, Release, HomeButtons };

    struct Buttons {
        bool mobileOptions = false;  // phones have one button for all that can be done with the creature
        bool areHidden = false;      // the small ones of other editions
    };
    void Populate(const UnitPtr& unit, const Buttons& buttons);
    void ShowOptionsButton(bool isOffered);  // never but on phones
    void RefreshStats(Unit& unit) { ui_stats->Populate(unit); }
    void RefreshCores(const Unit& unit);
    void Clear();

    void ActivateControl(View view, const UnitPtr& unit, int32_t startIndex);
    void DeactivateControl();
    void UpdateControl();
    void RefreshCursor();
    void RefreshButtonColors();
    int32_t GetCursorIndex() const { return cursorIndex_; }

    bool MobileTriggeredViewSkills() const;
    bool MobileTriggeredViewCores() const;
    bool MobileTriggeredContextMenu() const;

    OnCoreSlotChangedAction action_on_core_slot_changed;

    Ref<WidgetStatsUnit> ui_stats;
    Ref<SkeletonGraphic> ui_body;
    Ref<Label> ui_nickname;
    Ref<Image> ui_element;
    std::vector<Ref<Image>> ui_skills_slots;
    std::vector<Ref<Object>> ui_cores_slots_auras;  // may be missing
    std::vector<Ref<Image>> ui_cores_slots;
    Ref<Image> ui_skills, ui_cores;  // the two large buttons
    Ref<Image> ui_button_main, ui_button_nickname, ui_button_release;
    Ref<Object> ui_button_mobile_options;
    Ref<Object> ui_cursor_big, ui_cursor_small, ui_cursor_cores;
    std::vector<SpritePtr> ui_big_slot_sprites, ui_small_button_sprites;  // plain and chosen
    Ref<Object> ui_view_home, ui_view_cores;
    std::vector<Ref<WidgetSlotCore>> ui_core_slots;
    Ref<Object> ui_rarity_tag;  // may be missing

  private:
    void ShowView(View view);
    void ShowBody(const Unit& unit);
    void ShowSkills(const Unit& unit);
    void ShowRarityTag(const Unit& unit);
    void ShowButtons(const Buttons& buttons);
    void UpdateHome();
    void UpdateCores();
    void RefreshHomeCursor();
    void RefreshCoresCursor();
    const Ref<Image>& ButtonAt(int32_t index) const;
    bool IsHomeShown() const { return ui_view_home->IsActive(); }

    bool controllable_ = false;
    int32_t cursorIndex_ = -1;
    const DatabaseMonsters::Entry* currentMonsterSkeletonBeingDisplayed_ = nullptr;
    bool isBodyCosmic_ = false;
};
