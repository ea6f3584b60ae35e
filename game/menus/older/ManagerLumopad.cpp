/*
 * Drives a device that slides over the map and shows one page at a time. SetState is the centre:
 * it sets currentState and shows or hides each panel to match, while the button handlers decide
 * which state comes next and fill the page. CloseButtonPressed goes one step back and closes the
 * device from the home page. The profile and save pages work on SaveData::current. OpenLumopad and
 * CloseLumopad frame it all, with isOpen and LEAVING_SCENE guarding against doubled calls.
 */
#include "game/menus/older/ManagerLumopad.h"

#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/data/DatabaseAvatars.h"
#include "game/foundation/assets/Cache.h"
#include "game/menus/ChildViews.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/UIUtilities.h"
#include "game/ui/widgets/BodyDisplay.h"

namespace {

constexpr const char* DevicePlace = "lumopad_device";
constexpr const char* DeviceTween = "lumopad_device_movement";
constexpr const char* DarkLayerTween = "lumopad_background_dark_layer";
constexpr const char* AvatarFolder = "_avatars/";
constexpr Vec2 PutAway{0, -2000};
constexpr double SecondsToSlide = 0.3;
constexpr int32_t OneInHundred = 100;

}  // namespace

void ManagerLumopad::Declare(Fields<ManagerLumopad>& fields) {
    fields("LumopadDeviceRT", &ManagerLumopad::LumopadDeviceRT);
    fields("closeButtonRT", &ManagerLumopad::closeButtonRT);
    fields("MainCanvas", &ManagerLumopad::MainCanvas);
    fields("HomeBox", &ManagerLumopad::HomeBox);
    fields("SettingsWindow", &ManagerLumopad::SettingsWindow);
    fields("emptyPage", &ManagerLumopad::emptyPage);
    fields("backgroundDarkLayer", &ManagerLumopad::backgroundDarkLayer);
    fields("ProfileBox", &ManagerLumopad::ProfileBox);
    fields("AvatarSelectionBox", &ManagerLumopad::AvatarSelectionBox);
    fields("avatarList", &ManagerLumopad::avatarList);
    fields("ProfileNameInputField", &ManagerLumopad::ProfileNameInputField);
    fields("PartyCanvas", &ManagerLumopad::PartyCanvas);
    fields("PartyViewportMain", &ManagerLumopad::PartyViewportMain);
    fields("PartyViewportSkills", &ManagerLumopad::PartyViewportSkills);
    fields("PartyViewportCores", &ManagerLumopad::PartyViewportCores);
    fields("partySlots", &ManagerLumopad::partySlots);
    fields("unitDetailsBox", &ManagerLumopad::unitDetailsBox);
    fields("unitDetailsStatsBox", &ManagerLumopad::unitDetailsStatsBox);
    fields("unitDetailsSkillsButton", &ManagerLumopad::unitDetailsSkillsButton);
    fields("unitSkillsStatsBox", &ManagerLumopad::unitSkillsStatsBox);
    fields("unitCoresDetailsStatsBox", &ManagerLumopad::unitCoresDetailsStatsBox);
    fields("unitSkillsNicknameLabel", &ManagerLumopad::unitSkillsNicknameLabel);
    fields("unitSkillsSlots", &ManagerLumopad::unitSkillsSlots);
    fields("unitCoreSlots", &ManagerLumopad::unitCoreSlots);
    fields("coreListRT", &ManagerLumopad::coreListRT);
    fields.Action("CloseButtonPressed", &ManagerLumopad::CloseButtonPressed);
    fields.Action("ChangeAvatarButtonPressed", &ManagerLumopad::ChangeAvatarButtonPressed);
}

void ManagerLumopad::OpenLumopad() {
    // isOpen is cleared only when the closing slide has ended, so a call during that slide is
    // ignored too.
    if (std::exchange(isOpen, true)) return;
    // The flag is still set from the last closing; left so, it would make CloseLumopad return at
    // once.
    LEAVING_SCENE = false;
    Tween::Kill(DeviceTween);
    Owner().SetActive(true);
    BindNames(*HomeBox, [this](const std::string& page) { HomeButtonPressed(page); });
    BindNames(*unitDetailsBox, [this](const std::string& action) { PartyDetailsButtonPressed(action); });
    BindCards(partySlots, [this](int32_t index) { PartySlotPressed(index); });
    SetState(State::HOME);

    // The resting place is recorded once. After a closing the device lies 2000 lower, and
    // recording it again would take that for its home.
    if (!Utilities::HasRecordedAnchoredPosition(DevicePlace))
        Utilities::RecordAnchoredPosition(*LumopadDeviceRT, DevicePlace);
    const Vec2 place = Utilities::GetRecordedAnchoredPositonn(DevicePlace);
    LumopadDeviceRT->Rect().SetPosition(place + PutAway);
    Tween::Move(*LumopadDeviceRT, place, SecondsToSlide).SetSnapping().SetId(DeviceTween);
    // Starts from fully transparent and darkens to 0.3 in the time the device needs to slide in.
    backgroundDarkLayer->SetColor({0, 0, 0, 0});
    Tween::Fade(*backgroundDarkLayer, 0.3f, SecondsToSlide).SetId(DarkLayerTween);
    Panel::Show(*closeButtonRT, true);
}

void ManagerLumopad::CloseLumopad() {
    if (std::exchange(LEAVING_SCENE, true)) return;
    Panel::Show(*closeButtonRT, false);
    Tween::Fade(*backgroundDarkLayer, 0, SecondsToSlide).SetId(DarkLayerTween);
    Tween::Move(*LumopadDeviceRT, Utilities::GetRecordedAnchoredPositonn(DevicePlace) + PutAway, SecondsToSlide)
        .SetId(DeviceTween)
        .OnEnd([this] {
            // Done at the end of the slide, so the device stays in view until it has left the
            // screen.
            isOpen = false;
            Close();
        });
}

// --- From page to page

void ManagerLumopad::SetState(State state) {
    using enum State;
    currentState = state;
    // Relies on the order of the enum: the details, skills and cores pages stand last, so a page
    // added after them would count as a party page. PARTY stands earlier and is tested by itself.
    const bool isParty = state == PARTY || state >= PARTY_DETAILS;
    Panel::Show(*MainCanvas, !isParty);
    // The home page stays visible behind the save question.
    Panel::Show(*HomeBox, state == HOME || state == SAVE);
    Panel::Show(*ProfileBox, state == PROFILE || state == PROFILE_AVATAR_SELECTION);
    // The name can't be edited while the avatar selection is open, though the profile box is still
    // shown.
    ProfileNameInputField->SetEnabled(state == PROFILE);
    Panel::Show(*AvatarSelectionBox, state == PROFILE_AVATAR_SELECTION);
    Panel::Show(*SettingsWindow, state == SETTINGS);
    Panel::Show(*emptyPage, state == DATABASE || state == SUPPORT);
    Panel::Show(*PartyCanvas, isParty);
    Panel::Show(*PartyViewportMain, state == PARTY || state == PARTY_DETAILS);
    Panel::Show(*unitDetailsBox, state == PARTY_DETAILS);
    Panel::Show(*PartyViewportSkills, state == PARTY_SKILLS);
    Panel::Show(*PartyViewportCores, state == PARTY_CORES);
    // Returning to the party list or any page before it in the enum forgets the chosen slot.
    // Skills and cores keep it, because the close button needs it to get back to the details.
    if (state < PARTY_DETAILS) currentPartySlotIndex = -1;
}

void ManagerLumopad::HomeButtonPressed(const std::string& page) {
    constexpr std::pair<std::string_view, State> Pages[] = {
        {"PROFILE", State::PROFILE}, {"PARTY", State::PARTY},     {"DATABASE", State::DATABASE},
        {"SAVE", State::SAVE},       {"SUPPORT", State::SUPPORT}, {"SETTINGS", State::SETTINGS}};
    // Pages are opened from home alone, so a second press during the change has no effect.
    if (currentState != State::HOME) return;
    for (const auto& [name, state] : Pages) {
        if (Text::EqualsIgnoringCase(Text::Trim(page), name)) SetState(state);
    }
    // The panels have been switched by now; what follows fills the page or asks its question. An
    // unknown name has left the state at HOME and falls through without effect.
    if (currentState == State::PARTY) return ShowParty(partySlots);
    if (currentState == State::SAVE) return AskToSave();
    if (currentState != State::PROFILE) return;
    ProfileNameInputField->SetText(SaveData::current->playerName);
    RefreshAvatar();
}

void ManagerLumopad::CloseButtonPressed() {
    switch (currentState) {
        case State::HOME:
            return CloseLumopad();
        case State::PROFILE:
            SetState(State::HOME);
            // The name is taken over on leaving the profile. Home is shown first, so a message
            // about a refused name appears there.
            return ApplyName();
        case State::PROFILE_AVATAR_SELECTION:
            return SetState(State::PROFILE);
        case State::PARTY_DETAILS:
            return SetState(State::PARTY);
        case State::PARTY_SKILLS:
        case State::PARTY_CORES:
            // Goes back to the details by pressing the remembered slot again.
            return PartySlotPressed(currentPartySlotIndex);
        case State::SAVE:
            // The save question is open, and its answers lead home by themselves.
            return;
        default:
            return SetState(State::HOME);
    }
}

void ManagerLumopad::AskToSave() {
    // Copied into the callbacks below. Every answer has to end here, since the close button does
    // nothing in the SAVE state.
    const Action goHome = [this] { SetState(State::HOME); };
    const auto save = [this, goHome] {
        // Success and failure differ only in the message; both go home after the OK.
        Tell(SaveData::SaveCurrent() ? "Your progress has been saved!" : "Your progress could not be saved!", "OK",
             goHome);
    };
    Ask("Do you want to save your progress?", "YES", "NO", save, [this, goHome] {
        // Any drawn number above 0 goes straight home; a 0 shows an extra line first.
        if (Random::Presentation().Int(0, OneInHundred) > 0) return goHome();
        Tell("We see that you like to live dangerously!", "What?", goHome);
    });
}

// --- The profile

void ManagerLumopad::RefreshAvatar() {
    if (Image* body = ChildViews::Find<Image>(*ProfileBox, "avatar-box/body"))
        BodyDisplay::ShowAvatar(*body, SaveData::current->playerBody);
}

void ManagerLumopad::ChangeAvatarButtonPressed() {
    if (currentState != State::PROFILE) return;
    SetState(State::PROFILE_AVATAR_SELECTION);
    // Gives the avatars positions, which the list works with; both callbacks hold a copy, so a row
    // and its press mean the same id.
    std::vector<std::string> ids;
    for (const auto& [id, avatar] : DatabaseAvatars::data) ids.push_back(avatar.id);
    const auto fill = [ids](Object& slot, size_t i) {
        ChildViews::SetText(slot, "name", ids[i]);
        if (Image* body = ChildViews::Find<Image>(slot, "body")) BodyDisplay::ShowAvatar(*body, ids[i]);
    };
    FillList(*avatarList, ids.size(), fill, [this, ids](size_t i) { ChooseAvatar(ids[i]); });
}

void ManagerLumopad::ChooseAvatar(const std::string& id) {
    SaveData& save = *SaveData::current;
    // The frames are fetched before anything is changed. An avatar without frames is passed over,
    // so the save keeps the body it had.
    const Cache::FramesPtr frames = Cache::GetBodyFrames(AvatarFolder + id, "down", "idle", true);
    if (id == save.playerBody || frames == nullptr || frames->empty()) return;
    save.playerBody = id;
    save.RefreshPlayerGender();
    // Without a map or a hero the choice is still saved; just the figure in the world is left out.
    if (Entity* hero = mapManager ? mapManager->player.Hero() : nullptr) {
        // The cached avatar frames are dropped before the hero loads his new body.
        Cache::ClearBodyFramesBeginningWith(AvatarFolder);
        hero->LoadBody(AvatarFolder + id);
    }
    RefreshAvatar();
}

void ManagerLumopad::ApplyName() {
    // Blanks at the ends are cut and capitals used before any comparison, so " ana " counts as
    // "ANA".
    const std::string name = Text::Upper(Text::Trim(ProfileNameInputField->Text()));
    // An empty or unchanged name is passed over without a message; a refused one is reported. In
    // all these cases the saved name stays.
    if (name.empty() || name == SaveData::current->playerName) return;
    if (!ScreenDialogs::AcceptName(name)) return Tell(GameStrings::Get("ui/lumopad", 13), GameStrings::GenericOK());
    SaveData::current->playerName = name;
}
