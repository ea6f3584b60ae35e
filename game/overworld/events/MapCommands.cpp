/*
 * Carries out the commands of event scripts, one overload for each kind, by passing them on to
 * dialogue, entities, pet, fader, sound or the save. Find resolves a target number for the running
 * script, and the bubble, move, position and fade commands do nothing when it finds nobody. Texts
 * arrive as addresses that Lookup turns into lines. A script waits for a movement as its watcher,
 * but for a fade by its own timer.
 */
#include "game/overworld/events/MapCommands.h"

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/overworld/dialogue/Dialogue.h"
#include "game/overworld/dialogue/DialogueTargetScanner.h"
#include "game/overworld/dialogue/UINotifications.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseTamers.h"

namespace {

constexpr std::string_view AutoTamer = "autotamer";
constexpr std::string_view TamerPrefix = "tamer-";
constexpr std::string_view Unreadable = "<?>";
constexpr size_t LongestLineNumber = 3;

// "folder/file>12", or "folder/file>12+7" with a line for him and one for her.
std::string Lookup(std::string_view address) {
    const auto parts = Text::Split(address, '>');
    // Anything without exactly one '>' shows the mark in place of a text.
    if (parts.size() != 2) return std::string(Unreadable);
    std::string_view line = parts[1];
    if (const size_t plus = line.find('+'); plus != line.npos) {
        const std::string_view hers = line.substr(plus + 1);
        const bool isHers = !SaveData::current->IsPlayerMale() && hers.size() <= LongestLineNumber;
        line = isHers ? hers : line.substr(0, plus);
    }
    return GameStrings::Get(parts[0], Numbers::IntOr(line));
}

// Answers can stand in quotation marks, as something that the hero says.
std::string LookupAnswer(const std::string& address) {
    if (address.find('"') == address.npos) return Lookup(address);
    const std::string text = Lookup(Text::Replace(address, "\"", ""));
    // The quotation marks were taken out of the address for the search and now go round the text
    // that was found, except for addresses with "patch-4".
    return address.find("patch-4") != address.npos ? text : fmt::format("\"{}\"", text);
}

}  // namespace

Entity* MapCommands::Find(int32_t target) const {
    return map.events.Find(target, run);
}

// Fills in the tamer of the script's event: with the ID "tamer-bob", "autotamer>3" becomes
// "tamers/bob>3", or "gym/bob>3" if his entry overrides the folder with "gym". Other messages pass
// unchanged. The prefix is cut off by length alone, so a saved ID must begin with it.
std::string MapCommands::ResolveTamer(const std::string& message) const {
    const Entity* event = Find(-1);
    if (!message.starts_with(AutoTamer) || event == nullptr || event->savedTamerID.empty()) return message;
    const auto* tamer = DatabaseTamers::GetEntry(event->savedTamerID);
    const bool hasOwnFolder = tamer != nullptr && !tamer->stringFolderOverride.empty();
    return fmt::format("{}/{}{}", hasOwnFolder ? tamer->stringFolderOverride : "tamers",
                       event->savedTamerID.substr(TamerPrefix.size()), message.substr(AutoTamer.size()));
}

void MapCommands::operator()(const EventCommand::ShowMessage& command) const {
    const std::string address = ResolveTamer(command.message);
    // The address is reported even when there is no dialogue manager to show it.
    if (Configuration::DEBUG_USE_DIALOGUE_TARGET_SCANNER) DialogueTargetScanner::ReportDialogueTarget(address);
    if (!map.dialogueManager) return;
    map.dialogueManager->ShowText({Lookup(address), command.side, command.name, command.style});
}

void MapCommands::operator()(const EventCommand::ShowChoices& command) const {
    std::vector<std::string> texts;
    for (const auto& answer : command.answers) texts.push_back(LookupAnswer(answer.text));
    if (map.dialogueManager) map.dialogueManager->ShowChoices(texts);
}

void MapCommands::operator()(const EventCommand::ShowNotification& command) const {
    UINotifications::Add({Lookup(command.message), command.duration, "info"});
}

void MapCommands::operator()(const EventCommand::ShowBubble& command) const {
    if (Entity* target = Find(command.target))
        map.entities.ShowEmote(*target, command.bubble, command.offsetX, command.offsetY, command.duration);
}

void MapCommands::operator()(const EventCommand::ControlSwitches& command) const {
    SaveData::current->SetSwitch(command.to.id, command.to.value);
    // Without the refresh, the event pages stay as they are until something else refreshes them.
    if (command.refresh) map.entities.RefreshEventPages();
}

void MapCommands::operator()(const EventCommand::MoveEvent& command) const {
    Entity* target = Find(command.target);
    if (target == nullptr) return;
    target->movement->AddActions(command.actions);
    // The watcher gets a share in the script, which must itself be held by a shared_ptr.
    if (command.waits) target->AddMovementCompletionWatcher(run.shared_from_this());
}

void MapCommands::operator()(const EventCommand::EventPosition& command) const {
    Entity* target = Find(command.target);
    if (target == nullptr) return;
    // When the hero is moved, the pet is put away; when anyone else is, the pet clears the tile
    // before he arrives.
    if (target->id == Entity::Player)
        map.pet.DisablePetUntilEventsAreCleared();
    else
        map.pet.MakeRoomAt(command.x, command.y);
    target->ChangePosition(command.x, command.y);
    // Comes after ChangePosition, so that the player already stands on the new tile when he is
    // told.
    if (target->id == Entity::Player) map.player.WasPlaced();
}

void MapCommands::operator()(const EventCommand::FadeEvent& command) const {
    Entity* target = Find(command.target);
    if (target == nullptr) return;
    if (target->id == Entity::Player)
        map.pet.DisablePetUntilEventsAreCleared();
    else if (command.alpha > 0)
        map.pet.MakeRoomAt(target->x, target->y);
    target->Fade(command.alpha, command.duration);
    // Whoever is faded may be gone before the end, so the script counts for itself.
    if (command.waits) run.delayTimer = command.duration;
}

void MapCommands::operator()(const EventCommand::KillEvent& command) const {
    using Stays = MapEntities::Stays;
    // -1 means the script's own event. It is resolved here because KillEntity takes an id and not
    // an entity.
    const int32_t id = command.target == -1 ? run.entityID : command.target;
    map.entities.KillEntity(id, command.permanent ? Stays::ForGood : Stays::UntilNextVisit);
}

void MapCommands::operator()(const EventCommand::Transfer& command) const {
    map.LoadMap(command.map, command.x, command.y, command.direction);
}

void MapCommands::operator()(const EventCommand::FadeScreen& command) const {
    map.fader.Fade(command.color, command.duration);
}

void MapCommands::operator()(const EventCommand::FlashScreen& command) const {
    map.fader.Flash(command.color, command.fadeIn, command.fadeOut);
}

void MapCommands::operator()(const EventCommand::ShakeScreen& command) const {
    map.fader.Shake({.strength = command.intensity}, command.duration);
}

void MapCommands::operator()(const EventCommand::PlayMusic& command) const {
    // An empty file name stops the map's music.
    command.file.empty() ? AudioManager::StopMapBGM() : AudioManager::PlayMapBGM(command.file);
}

void MapCommands::operator()(const EventCommand::PlaySound& command) const {
    SFX::Play(command.file);
}
