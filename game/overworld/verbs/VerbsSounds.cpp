#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/verbs/EventVerbs.h"
#include "game/save/FirstCompanion.h"
#include "game/save/SaveData.h"

namespace {

using Call = VerbTable::Call;

// With a track, or the map's own.
void FadeIn(const Call& call) {
    if (call.line.Count() > 2)
        AudioManager::FadeInMapBGM(call.line.Text(1), call.Seconds(2));
    else
        AudioManager::FadeInMapBGM(call.Seconds(1));
}

// By its name, or the cry of the first companion.
void PlaySound(const Call& call) {
    if (call.line.Text(1) != "companion") return SFX::Play(call.line.Text(1));
    const Unit* companion = FirstCompanion::Find(*SaveData::current);
    if (companion != nullptr && companion->GetData() != nullptr) SFX::PlayGrunt(*companion->GetData());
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
