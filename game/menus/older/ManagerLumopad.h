#pragma once

#include "engine/interface/TextField.h"
#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/menus/older/OlderScreen.h"
#include "game/save/creature/Unit.h"

// The older pause screen: a hand-held device that slides up over the map, with the hero's profile, his party, and a
// button that saves. Its pages about the party are in ManagerLumopadParty.cpp.
class ManagerLumopad : public Registered<ManagerLumopad, OlderScreen> {
  public:
    static void Declare(Fields<ManagerLumopad>& fields);

    void Open(const std::string&) override { OpenLumopad(); }
    void OpenLumopad();
    void CloseLumopad();
    bool IsOpen() const { return isOpen; }

    // Capitals and blanks around the names don't matter.
    void HomeButtonPressed(const std::string& page);
    void CloseButtonPressed();
    void ChangeAvatarButtonPressed();
    void PartySlotPressed(int32_t index);
    void PartyDetailsButtonPressed(const std::string& action);
    void UnitCoreSlotPressed(int32_t) {}

    enum class State {
        HOME,
        PROFILE,
        PROFILE_AVATAR_SELECTION,
        PARTY,
        DATABASE,
        SAVE,
        SUPPORT,
        SETTINGS,
        PARTY_DETAILS,
        PARTY_SKILLS,
        PARTY_CORES
    };
    State currentState = State::HOME;
    int32_t currentPartySlotIndex = -1;

    Ref<Object> LumopadDeviceRT, closeButtonRT, MainCanvas, HomeBox, SettingsWindow, emptyPage;
    Ref<Image> backgroundDarkLayer;
    Ref<Object> ProfileBox, AvatarSelectionBox;
    Ref<ListView> avatarList;
    Ref<TextField> ProfileNameInputField;

    Ref<Object> PartyCanvas, PartyViewportMain, PartyViewportSkills, PartyViewportCores;
    std::vector<Ref<PartyUnitSlot>> partySlots;
    Ref<Object> unitDetailsBox, unitDetailsStatsBox, unitDetailsSkillsButton;
    Ref<Object> unitSkillsStatsBox, unitCoresDetailsStatsBox;
    Ref<Label> unitSkillsNicknameLabel;
    std::vector<Ref<Object>> unitSkillsSlots, unitCoreSlots;
    Ref<ListView> coreListRT;

  private:
    // Shows the pages that belong to it.
    void SetState(State state);
    void AskToSave();
    void RefreshAvatar();
    void ChooseAvatar(const std::string& id);
    void ApplyName();

    void ShowSkills(Unit& unit);
    void ShowCores(const UnitPtr& unit);
    void AskToEquip(const UnitPtr& unit, const DatabaseItems::Entry& core);
    void MakePrimary();
    void AskToRelease(const UnitPtr& unit);

    bool isOpen = false;
};
