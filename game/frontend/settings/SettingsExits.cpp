/*
 * Leads the player out of the map from the settings tab. Each way asks through the tab first, and
 * the confirmed action sets a mode that tells which way is being taken. The ways that load another
 * scene or screen share Leave, which resets the sound, hides the overlay and unloads assets. What
 * becomes of the story differs: the checkpoint moves the hero within the current game, the title
 * lets go of it, and the vouchers insist on saving it first.
 */
#include "game/frontend/settings/SettingsExits.h"

#include <algorithm>

#include "engine/graphics/Screen.h"
#include "engine/scene/World.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Switches.h"
#include "game/data/DatabaseMaps.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/start/SceneUIAutoLoader.h"
#include "game/frontend/settings/UIMenuSettings.h"
#include "game/frontend/settings/VoucherScreen.h"
#include "game/save/format/OwnRules.h"
#include "game/save/format/SlotStorage.h"
#include "game/save/SaveData.h"
#include "game/ui/UICancellationOverlayMobile.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

using Mode = UIMenuSettings::Mode;

constexpr const char* Vouchers = "ui-voucher";

bool IsEditionWithOnlineServices() {
    static constexpr std::string_view Platforms[] = {"standalone-win", "standalone-osx", "mobile-ios",
                                                     "mobile-android"};
    // The platform must match one of these names exactly; any other edition has neither vouchers
    // nor a community page.
    return std::ranges::find(Platforms, Configuration::PLATFORM) != std::end(Platforms);
}

}  // namespace

void SettingsExits::AskToLeave(const std::string& text, std::function<void()> leave) {
    tab_.Ask({.text = text,
              .yes = GameStrings::GenericYES(),
              .no = GameStrings::GenericNO(),
              .action = std::move(leave),
              .leavesMap = true});
}

// --- The last safe place

void SettingsExits::AskForCheckpoint() {
    SFX::PlayGenericSelect();
    const SaveData& save = *SaveData::current;
    // Both refusals come before the question, so the player isn't asked about something that can't
    // be done. The map checked next is the one the hero stands on, not the one with the
    // checkpoint.
    if (!save.HasValidCheckpoint()) return tab_.Tell(UIMenuSettings::Text(46), Mode::HOME);
    if (!DatabaseMaps::GetMap(save.mapID).checkpointAllowed) return tab_.Tell(UIMenuSettings::Text(47), Mode::HOME);
    AskToLeave(UIMenuSettings::Text(43), [this] { GoToCheckpoint(); });
}

void SettingsExits::GoToCheckpoint() {
    tab_.CURRENT_MODE = Mode::TELEPORTING_CHECKPOINT;
    SaveData& save = *SaveData::current;
    // The target is written into the current game before EnterMap, because the map is entered
    // wherever the save has the hero.
    save.mapID = save.checkpointMapID;
    save.playerX = save.checkpointX;
    save.playerY = save.checkpointY;
    // It is still off after a catch, and whoever waits there would speak of a defeat.
    save.SetSwitch(Switches::BattleOver, true);
    EnterMap();
}

void SettingsExits::EnterMap() {
    Leave();
    World::Load("SceneMap");
}

void SettingsExits::Leave() {
    AudioManager::Reset();
    UICancellationOverlayMobile::Hide(0);
    Configuration::UnloadUnusedAssetsIfPossible(true);
}

// --- The title. Nothing is saved on this road.

void SettingsExits::AskForTitle() {
    SFX::PlayGenericSelect();
    constexpr int LosesTheRest = 50, LosesTheStory = 51;
    const bool isKept = SlotStorage::Current().IsAvailable();
    AskToLeave(UIMenuSettings::Text(isKept ? LosesTheRest : LosesTheStory), [this] { GoToTitle(); });
}

void SettingsExits::GoToTitle() {
    tab_.CURRENT_MODE = Mode::LEAVING_TO_TITLESCREEN;
    Cache::ClearPicturesOfTheMap();
    Leave();
    World::Load("SceneTitle");
    // Still reads the current game, so it has to run before the pointer is cleared. Swapped, it
    // would dereference null.
    OwnRules::Remember(*SaveData::current);
    SaveData::current = nullptr;
}

// --- The community and its vouchers

bool SettingsExits::HasCommunityPage() {
    // Needs both an address and a fitting edition; an empty address is enough to go without the
    // page.
    return !Configuration::URL_COMMUNITY.empty() && IsEditionWithOnlineServices();
}

void SettingsExits::OpenCommunityPage() {
    Screen::OpenUrl(Configuration::URL_COMMUNITY);
}

bool SettingsExits::HasVouchers() {
    return IsEditionWithOnlineServices();
}

void SettingsExits::AskForVouchers() {
    tab_.Ask({.text = UIMenuSettings::OnlineText(4),
              .yes = UIMenuSettings::OnlineText(5),
              .no = UIMenuSettings::OnlineText(6),
              .action = [this] { GoToVouchers(); },
              .leavesMap = true});
}

// A story that could not be saved stays open.
void SettingsExits::GoToVouchers() {
    tab_.CURRENT_MODE = Mode::SAVING_BEFORE_VOUCHER_MENU;
    // Saving comes before anything of the map is given up. On failure the light is turned on
    // again, the reason is told and the tab is back in HOME.
    if (!SaveData::SaveCurrent()) {
        tab_.TurnLight();
        return tab_.Tell(SlotStorage::TextAboutFailure(), Mode::HOME);
    }
    tab_.CURRENT_MODE = Mode::GOING_TO_VOUCHER_MENU;
    // Done only after the save has succeeded, so a failed one leaves the party of the open story
    // untouched.
    SaveData::current->GiveOwnPartyBack();
    Leave();
    // The screen is shown only if its prefab could be spawned, and it receives the current game,
    // which stays loaded on this road.
    SceneUIAutoLoader::Execute([] {
        if (auto* screen = UIPrefabLoader::Spawn<VoucherScreen>(Vouchers)) screen->Show(SaveData::current);
    });
}

// --- The desktop

void SettingsExits::AskForExit() {
    SFX::PlayGenericSelect();
    // Asks like the other exits, but skips Leave, since no other scene follows. Nothing is saved
    // here.
    AskToLeave(GameStrings::Get("ui-patch-4/settings-pc", 8), [this] {
        tab_.CURRENT_MODE = Mode::EXITING_GAME;
        Screen::Quit();
    });
}
