#pragma once

#include <array>
#include <functional>

#include "engine/audio/AudioSource.h"
#include "engine/core/Routine.h"
#include "game/frontend/PhoneServices.h"
#include "game/frontend/UIModeSelection.h"
#include "game/frontend/WidgetSlotData.h"
#include "game/ui/parts/FaderLayer.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/UIVisor.h"

class SaveData;

// The screen of the four save slots, between the title and the game. A story is gone on with or deleted here, and a new
// one begins on an empty page. What can't be read is shown as such and is never played or overwritten; it can only be
// deleted.
class UIData : public Registered<UIData> {
  public:
    static void Declare(Fields<UIData>& fields);

    std::vector<Ref<Object>> placeholderSlots;
    Ref<FaderLayer> fader;
    Ref<AudioSource> music;  // may be missing
    SpritePtr headerIcon;

    enum class Mode {
        NONE = 0,
        LOADING = 1,
        TRANSITIONING = 2,
        CONFIRMATION = 3,
        SHOWING_MODE_SELECTION = 4,
        INPUT_PERMA_UNLOCK_CODE = 5,
        MOBILE_CONTEXT = 6,
        RATING = 8,
    };
    Mode currentMode = Mode::NONE;
    int32_t cursorIndex = 0;  // the slot's number less one

    void Started() override { Show(); }
    void Update() override;

  private:
    using Action = std::function<void()>;
    using SavePtr = std::shared_ptr<SaveData>;
    enum class LoadKind { Normal, Safe };

    // Opening
    void Show();
    Routine Unveil();
    void StayInEvening();
    void Begin();
    void OpenVisor();
    void CreateCards();
    std::array<SavePtr, 4> RefreshSlots();
    void OfferCloud();
    void ConsiderRating();
    void RefreshCursor();
    void RefreshHints();

    // The player's input
    void UpdateBrowsing(bool wantsSafeMode);
    bool TakeTaps();
    void MoveCursor(int32_t step);
    void OpenContextMenu();
    void TakeDeveloperChord(bool areShouldersHeld);

    // Going on with a story, or beginning one
    int32_t CurrentSlot() const { return cursorIndex + 1; }
    bool IsCurrentSlotFilled() const;
    void TriggerLoadOnCursor(LoadKind kind);
    void BeginNewGame();
    void OpenModeSelection();
    void AttemptLoad(const SavePtr& save);
    void AskForUnlockCode(const SavePtr& save);
    void GoToMapScene();

    void TriggerDeleteOnCursor();
    void DeleteCurrentSlot();

    // Leaving
    void ReturnToTitle();
    enum class Music { Ends, GoesOn };
    void FadeOut(Action then, Music theMusic = Music::Ends);
    void CloudShortcutPressed();
    void HideCloudShortcut();

    // Dialogs
    void Ask(int32_t line, Action yes);
    void Warn(int32_t line, Action yes);
    ScreenDialogs::Reply Agreeing(int32_t line, Action yes) const;
    ScreenDialogs::Reply Declining(int32_t line);
    void BeginDialog();
    void Tell(const std::string& text, const std::string& button);

    void Browse();

    std::array<Ref<WidgetSlotData>, 4> slots_;
    Ref<UIVisor> visor_;
    ScreenDialogs ui_confirmation_{*this};
    Ref<UIModeSelection> ui_modeSelection_;
    Ref<MapScreen> ratingScreen_;
    Ref<Object> shortcutCloud_;
    RoutineHandle unveiling_;
    bool shouldAllowModeSelection_ = false;  // as it was when the screen opened
    float timePressingLR_ = 0;
    float timeHoldingMobileSlot_ = 0;
    float debugCheatTimer_ = 0;
};
