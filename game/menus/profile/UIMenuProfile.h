#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Canvas.h"
#include "engine/text/Label.h"
#include "game/ui/lists/OSAUIMenuProfileBodies.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/UIMenuTab.h"

// The pause menu's page of the hero: a card with his name and what he has achieved, and the choice of his look, his
// name and who follows him. The map shows a choice at once.
class UIMenuProfile : public Registered<UIMenuProfile, UIMenuTab> {
  public:
    static void Declare(Fields<UIMenuProfile>& fields);

    void Initialize(UIMenu& parentMenu) override;
    void Show() override;
    void Hide();

    void ShowAvatarBodies();
    void ShowPetBodies();
    // Taps wait until the grid has scrolled there. `onDone` also comes for a cell that doesn't exist.
    void SetChangeCursor(int32_t index, std::function<void()> onDone = nullptr);
    void RefreshCursorHome();
    void RefreshProfileAvatarBodyDisplay();
    void RefreshProfilePetBodyDisplay();
    // Lets go of the frames of all looks and pets.
    void ClearResources();

    enum class Mode { TRANSITIONING, HOME, CHOOSING_AVATAR, CHOOSING_PET, CHANGING_NAME, CONFIRMATION };
    Mode CURRENT_MODE = Mode::TRANSITIONING;

    Ref<UIMenu> ui_menu;
    Ref<Object> ui_home, ui_change;
    Ref<Group> group_home;
    std::vector<Ref<Image>> ui_home_buttons;
    Ref<Label> label_nickname, label_playtime, label_captured, label_reputation;
    Ref<Image> body_player, body_pet;
    SpritePtr sprite_button_regular, sprite_button_highlighted;
    Ref<UITransformStateStorage> ui_state_visible, ui_state_invisible;
    Ref<OSAUIMenuProfileBodies> ui_osa_bodies;
    Ref<Canvas> _raycasterCanvas;

    void Update() override;

  private:
    enum HomeButton { Avatar, Name, Pet, HomeButtons };

    void RefreshName();
    void UpdatePlaytime();
    void SetHomeUsable(bool isUsable);
    void UpdateHome();
    void MoveHomeCursor();
    void ChangeName();
    void OpenChangePage(Mode mode);
    void CloseChangePage();
    void UpdateChangePage();
    void ApplyAvatar(const OSA_ItemModel_UIMenuProfileBody& cell);
    void ApplyPet(const OSA_ItemModel_UIMenuProfileBody& cell);

    ScreenDialogs dialogs_{*this};
    int32_t cursor_home_index_ = Avatar;
    int32_t cursor_change_index_ = 0;
    float playtimeTimer_ = 0;
};
