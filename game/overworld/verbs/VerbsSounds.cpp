/*
 * Connects script lines with music, background sounds and effects; the calls go straight to
 * AudioManager and SFX, except autobgm, which leaves the choice of track to the map.
 */
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/verbs/EventVerbs.h"
#include "game/save/FirstFriends.h"
#include "game/save/SaveData.h"

namespace {

using Call = VerbTable::Call;

// With a track, or the map's own.
void FadeIn(const Call& call) {
    // The verb counts as a word: "fadeinbgm cave 2" has three and names a track, "fadeinbgm 2" has
    // two and gives only the seconds.
    if (call.line.Count() > 2)
        AudioManager::FadeInMapBGM(call.line.Text(1), call.Seconds(2));
    else
        AudioManager::FadeInMapBGM(call.Seconds(1));
}

// By its name, or the cry of one of the first friends.
void PlaySound(const Call& call) {
    const std::string& name = call.line.Text(1);
    if (!FirstFriends::Include(name)) return SFX::Play(name);
    const Unit* unit = FirstFriends::Find(*SaveData::current, name);
    // If the save has no such unit, or the unit has no data, nothing is played; the name is not
    // tried as a plain sound.
    if (unit != nullptr && unit->GetData() != nullptr) SFX::PlayGrunt(*unit->GetData());
}

}  // namespace

EventVerbs::List EventVerbs::Sounds() {
    using T = VerbTable;
    return {{"bgm", T::Simply<[](const Call& call) { AudioManager::PlayMapBGM(call.line.Text(1), true); }>},
            {"autobgm", T::Simply<[](const Call& call) { call.map.PlayOwnMusic(ManagerMap::MusicCause::Script); }>},
            {"fadeoutbgm", T::Simply<[](const Call& call) { AudioManager::FadeOutBGM(call.Seconds(1)); }>},
            {"fadeinbgm", T::Simply<FadeIn>},
            {"sfx", T::Simply<PlaySound>},
            {"bgs", T::Simply<[](const Call& call) { AudioManager::PlayBGS(call.line.Text(1)); }>},
            {"stopbgs", T::Simply<[](const Call&) { AudioManager::StopBGS(); }>}};
}
