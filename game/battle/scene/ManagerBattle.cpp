/*
 * Runs a battle on the screen by carrying things between the rules in battle_ and the parts that
 * show them. Initialize creates the Battle and plays its first events. From then on a choice goes
 * in through PlayerActionReady, the rules answer with events, and the turn player shows them; an
 * empty answer leads back to BeginDecisionMaking. Update does the work of each frame and returns
 * at once until Initialize has made battle_. Prefetch may come earlier and leaves its assets in
 * the file-wide `opening`.
 */
#include "game/battle/scene/ManagerBattle.h"

#include "engine/core/Time.h"
#include "engine/scene/Canvas.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/scene/BattleAssets.h"
#include "game/battle/scene/BattleExits.h"
#include "game/battle/scene/Battlefield.h"
#include "game/battle/scene/BattleStory.h"
#include "game/battle/scene/BattleThrows.h"
#include "game/battle/scene/CommentLine.h"
#include "game/battle/scene/Fighter.h"
#include "game/battle/scene/FloatingLabels.h"
#include "game/battle/scene/StatusBox.h"
#include "game/battle/scene/TurnPlayer.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/start/DeveloperTools.h"
#include "game/save/SaveData.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr float LowHealth = 0.25f;
constexpr float SecondsBetweenWarnings = 2;
constexpr float MenuAlphaUnderSetter = 0.4f;

// Between the beginning of the transition and that of the battle. They belong to the scene, which may be left first.
struct OpeningAssets : Component {
    ReadAhead assets;
};
Ref<OpeningAssets> opening;

}  // namespace

void ManagerBattle::Declare(Fields<ManagerBattle>& fields) {
    fields("battlefield", &ManagerBattle::battlefield);
    fields("playerFighter", &ManagerBattle::playerFighter);
    fields("enemyFighter", &ManagerBattle::enemyFighter);
    fields("labels", &ManagerBattle::labels);
    fields("comment", &ManagerBattle::comment);
    fields("menus", &ManagerBattle::menus);
    fields("throws", &ManagerBattle::throws);
    fields("story", &ManagerBattle::story);
    fields("exits", &ManagerBattle::exits);
    fields("turns", &ManagerBattle::turns);
    fields.Child("Canvas::UI");
}

Fighter& ManagerBattle::FighterOf(BattleSide side) const {
    return side == BattleSide::Player ? *playerFighter : *enemyFighter;
}

// ---- The beginning and the end

void ManagerBattle::Prefetch(const InitializationProfile& profile) {
    // A set that no battle has taken up is dropped first, so there is at most one at a time.
    if (opening) opening->Owner().Destroy();
    opening = &Object::Create("opening assets").Add<OpeningAssets>();
    BattleAssets::FetchOpening(profile, opening->assets);
}

void ManagerBattle::Initialize(InitializationProfile given) {
    Cache::ClearGFX(true);
    Test_Instance = this;
    currentUIStatus = UIStatus::TRANSITIONING;
    battle_ = std::make_unique<Battle>(SaveData::current, std::move(given));
    // The parameter has been moved into the battle, so from here on the profile has to be read
    // from the battle's state.
    const InitializationProfile& profile = battle_->GetState().profile;
    battlefield->LoadBackground(profile.background, BattleBackground::Previous::Kept);
    battlefield->battleBackground->SetLight(profile.light);
    if (const std::string_view track = BattleAssets::TrackOf(profile); !track.empty()) {
        AudioManager::StartBattleTheme(track);
    }
    menus->Prepare();
    // The assets go to the turn player before the first events are played. Without a Prefetch, or
    // when the scene that held them is gone, there is nothing to hand over and the battle begins
    // all the same.
    if (OpeningAssets* fetched = opening.Live()) {
        turns->Hold(std::move(fetched->assets));
        fetched->Owner().Destroy();
    }
    turns->Play(battle_->Begin());
    if (profile.developer_setter) OpenSetter();
}

void ManagerBattle::OpenSetter() {
    BATTLE_SETTER = UIPrefabLoader::SpawnObject("SETTER", &Owner());
    if (BATTLE_SETTER) BATTLE_SETTER->SetName("SETTER");
    Owner().Find("Canvas::UI")->GetOrAdd<Group>().SetAlpha(MenuAlphaUnderSetter);
}

void ManagerBattle::ReleaseMemory() {
    playerFighter->UnloadMonsterSkeletonTexture();
    enemyFighter->UnloadMonsterSkeletonTexture();
    story->CloseDialogue();
    Cache::ClearGFX(true);
    ++Configuration::BattlesCompletedSinceLastUnload;
    Configuration::UnloadUnusedAssetsIfPossible(false);
}

// ---- Turns

void ManagerBattle::BeginDecisionMaking() {
    // Once the battle has an end nobody is asked any more, whichever way the call came.
    if (battle_->GetEnd()) return;
    if (battle_->WaitingFor() == Battle::Waiting::Replacement) return menus->AskForReplacement();
    menus->AskForAction();
}

// Closes the time of choosing before the rules are asked, for the player's own actions as well as
// for TestAttack.
void ManagerBattle::BeginShowdown() {
    currentUIStatus = UIStatus::SHOWDOWN;
    menus->actions->Hide();
    SetComment("");
}

void ManagerBattle::PlayerActionReady(const BattleAction& action) {
    // This happens before the rules have judged the action. If they refuse it, their empty answer
    // makes Show ask the player again.
    BeginShowdown();
    Show(battle_->PlayerActionReady(action));
}

void ManagerBattle::Show(BattleEvents events) {
    if (events.empty()) return BeginDecisionMaking();
    turns->Play(std::move(events));
}

void ManagerBattle::ReportMoment(StoryMoment moment) {
    // Unlike in Show, an empty answer is no refusal here: the story has nothing to say, and the
    // player must not be asked a second time.
    if (BattleEvents events = battle_->ReportMoment(moment); !events.empty()) turns->Play(std::move(events));
}

void ManagerBattle::SetComment(std::string_view text, float secondsShown) {
    comment->SetComment(text, secondsShown);
}

void ManagerBattle::RefreshStatusBoxes() {
    for (const BattleSide side : {BattleSide::Player, BattleSide::Enemy}) {
        Fighter& fighter = FighterOf(side);
        // A creature whose box is hidden is passed over altogether, so its face isn't refreshed
        // either.
        if (Panel::IsShown(fighter.statusBox->Owner())) fighter.Refresh(battle_->GetState().Box(side));
    }
}

void ManagerBattle::ShowStatusBoxes(bool areShown) {
    playerFighter->statusBox->Show(areShown);
    enemyFighter->statusBox->Show(areShown);
}

void ManagerBattle::InventoryItemUsed(const DatabaseItems::Entry& item, int32_t partyIndex) {
    menus->RemoveUIFader();
    if (!ui_inventory) return;
    // The reference is emptied before the object is destroyed and the action sent. A second call
    // for the same inventory then stops at the check above, and one choice can't use two items.
    std::exchange(ui_inventory, nullptr)->Destroy();
    PlayerActionReady(BattleAction::Item(&item, partyIndex));
}

void ManagerBattle::RequestInventoryClose(float seconds) {
    menus->items->RequestInventoryClose(seconds);
}

bool ManagerBattle::IsLineWaiting() const {
    return story->IsLineWaiting();
}

int32_t ManagerBattle::GetCursorIndex() const {
    return menus->GetCursorIndex();
}

const DatabaseItems::Entry* ManagerBattle::GetCurrentItem() const {
    return menus->ViewItems->GetCurrentItem();
}

// ---- The frame

void ManagerBattle::Update() {
    // While the developer's menu is open everything below stands still, the playtime clock
    // included.
    if (battle_ == nullptr || DeveloperTools::link->isMenuOpen()) return;
    UpdatePlaytimeSeconds();
    UpdateShadows();
    UpdateLowHealthSound();
    menus->UpdateInformationSystem();
    menus->actions->UpdateRestCommandSystem();
    // After a victory the clock, the shadows and the information system go on, but neither
    // dialogue nor menus are driven from here any more.
    if (currentUIStatus == UIStatus::POST_BATTLE_VICTORY) return;
    // The press that confirms a line is not meant for the menu that follows it.
    if (story->UpdateDialogue()) return;
    menus->UpdateControl();
    if (Configuration::DEBUG_ALLOW_SHORTCUTS) UpdateDeveloperChords();
}

void ManagerBattle::UpdateShadows() {
    playerFighter->UpdateShadow();
    enemyFighter->UpdateShadow();
}

// The rules are ahead of the picture, so both have to agree that things look bad.
void ManagerBattle::UpdateLowHealthSound() {
    constexpr UIStatus Quiet[] = {UIStatus::PARTY_MENU_FORCED, UIStatus::CAPTURE_ANIMATION,
                                  UIStatus::POST_BATTLE_VICTORY, UIStatus::DEFEAT};
    // In these states the timer is halted, not reset, so it goes on from where it stood.
    if (!allowLowHealthSound || std::ranges::find(Quiet, currentUIStatus) != std::end(Quiet)) return;
    lowHealthSoundTimer_ += Time::Delta();
    if (lowHealthSoundTimer_ < SecondsBetweenWarnings) return;
    // Reset before the health is looked at, so the check itself comes once in two seconds. A
    // creature that falls low right after a check is warned about only at the next one.
    lowHealthSoundTimer_ = 0;
    if (playerFighter->statusBox->ShownHealth() > LowHealth) return;
    Unit& unit = battle_->GetState().Fielded(BattleSide::Player);
    // The limit itself counts as low: of 80 HP, 20 give the sound and 21 don't.
    if (static_cast<float>(unit.GetHP()) <= LowHealth * static_cast<float>(unit.GetMaxHP())) SFX::Play("ui-low-health");
}
