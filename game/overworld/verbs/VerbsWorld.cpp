/*
 * Changes how the map looks: pictures laid over it, effects, fades around battles, bloom, tints
 * and changes to entities. The picture verbs share one display on the stage and one tween group,
 * so each new one ends the fade before it. The other verbs read their words and pass the values to
 * the stage, the fader, the entities, the world effects or the post-processing. The fades around
 * battles also set the script's delayTimer.
 */
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/foundation/assets/Cache.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/ManagerPostProcessing.h"
#include "game/overworld/scenes/HeroFigure.h"
#include "game/overworld/verbs/EventVerbs.h"
#include "game/save/SaveData.h"
#include "game/ui/screen/ServiceMobile.h"

// What changes the map as a whole: effects, pictures over everything, the flash before a battle.

namespace {

using Call = VerbTable::Call;

// The same picture with her in his place.
struct HerPicture {
    std::string_view his;
    const char* hers;
};
// Searched by the first name. A picture that differs for her needs a row here; without one,
// PictureFor returns the same name for both.
constexpr HerPicture HerPictures[] = {{"hero_cave", "heroine_cave"},
                                      {"tyrant_egg_male", "tyrant_egg_female"},
                                      {"tutorial_dragon_male", "tutorial_dragon_female"},
                                      {"hero_photo", "heroine_photo"},
                                      {"recruit_alone_male", "recruit_alone_female"},
                                      {"recruit_all_male", "recruit_all_female"},
                                      {"zurov_monologue_male", "zurov_monologue_female"},
                                      {"together_male", "together_female"}};

std::string PictureFor(const std::string& name) {
    const auto found = std::ranges::find(HerPictures, name, &HerPicture::his);
    return found == std::end(HerPictures) || SaveData::current->IsPlayerMale() ? name : found->hers;
}

// From the opposite alpha, together with what it hangs on.
Sequence FadePicture(Image& picture, float alpha, float seconds) {
    Sequence fade(picture);
    // The group id is what lets ShowPicture and KillPicture stop this fade later.
    fade.SetId(MapStage::PictureGroup).SetEase(Ease::Linear);
    for (Image* image : picture.Owner().Collect<Image>()) {
        // The start is set at once: toward 1 the images begin at 0, toward 0 they begin at 1,
        // whatever an earlier fade left behind.
        image->SetColor(image->GetColor().WithAlpha(1 - alpha));
        fade.Insert(0, Tween::Fade(*image, alpha, seconds));
    }
    return fade;
}

void ShowPicture(const Call& call) {
    // An unfinished KillPicture must stop here, or its last step would empty the display after the
    // new picture is in it.
    Tween::Kill(MapStage::PictureGroup);
    Image& picture = *call.map.stage->pictureDisplay;
    const SpritePtr sprite = AssetDepot::RetrievePicture(PictureFor(call.line.Text(1)));
    // Asked before SetActive below changes the answer.
    const bool replacesAnother = picture.Owner().IsActive();
    // A name without a sprite hides the display, along with a picture shown before.
    picture.Owner().SetActive(sprite != nullptr);
    if (sprite == nullptr) return;
    picture.SetSprite(sprite);
    for (HeroFigure* hero : picture.Owner().Collect<HeroFigure>()) {
        // Compared with the name in the script, not with her version from PictureFor.
        hero->Owner().SetActive(hero->Owner().Name() == call.line.Text(1));
        hero->Refresh();
    }
    const auto* profile = ServiceMobile::PhoneProfile();
    picture.Rect().SetScale(profile != nullptr ? profile->pictureScale : 1);
    Sequence fade = FadePicture(picture, 1, call.Seconds(2));
    // FadePicture has just made the wall transparent as well. When one picture follows another it
    // is made opaque again, so that the map does not shine through in between.
    if (replacesAnother) {
        Image& wall = *picture.Owner().Find("wall")->Get<Image>();
        wall.SetColor(wall.GetColor().WithAlpha(1));
    }
    fade.Begin();  // without seconds no frame lies between the two
}

void KillPicture(const Call& call) {
    Tween::Kill(MapStage::PictureGroup);
    Image& picture = *call.map.stage->pictureDisplay;
    FadePicture(picture, 0, call.Seconds(1)).Call([&picture] {
        picture.SetSprite(nullptr);
        picture.Owner().SetActive(false);
    });
}

// On a tile, on the event itself (-1), or on the hero (-2).
void PlayEffect(const Call& call) {
    int32_t x = call.line.Int(2).value_or(0), y = call.line.Int(3).value_or(0);
    const Entity* hero = call.map.player.Hero();
    // One coordinate is enough, and -1 comes before -2: with -1 and -2 the event is taken. If the
    // event or the hero is missing, the numbers are used as they stand.
    const Entity* there = x == -1 || y == -1 ? call.event : x == -2 || y == -2 ? hero : nullptr;
    if (there != nullptr) {
        x = there->x;
        y = there->y;
    }
    call.map.stage->PlayGFX(call.line.Text(1), x, y, {call.Number(4, 1), call.Number(5, 1)},
                            {call.Number(6), call.Number(7)}, call.Seconds(8));
}

void FlashBeforeBattle(const Call& call) {
    // Longer than the fade of 0.05 seconds, so the fade can end before the script goes on.
    // ReturnFromBattle does the same with 0.5 against 0.4.
    call.run.delayTimer = 0.1f;
    call.map.fader.Fade(Color(), 0.05f);
}

void ReturnFromBattle(const Call& call) {
    call.run.delayTimer = 0.5f;
    call.map.fader.Fade(std::nullopt, 0.4f);
}

void SetBloom(const Call& call) {
    Bloom bloom;
    bloom.intensity = call.Number(1);
    // A left-out word keeps the value a new Bloom starts with; the same holds down to diffusion.
    bloom.threshold = call.Number(2, bloom.threshold);
    bloom.softKnee = call.Number(3, bloom.softKnee);
    bloom.clamp = call.Number(4, bloom.clamp);
    bloom.diffusion = call.Number(5, bloom.diffusion);
    bloom.anamorphicRatio = call.Number(6);
    bloom.color = {call.Number(7, 1), call.Number(8, 1), call.Number(9, 1), 1};
    bloom.fast = call.line.Text(10) == "true";
    ManagerPostProcessing::Bloom(bloom);
}

// Change is the MapEntities method to call; the ids are all words from the first on.
template <auto Change>
void Entities(const Call& call) {
    (call.map.entities.*Change)(call.line.IntsFrom(1));
}

void Freeze(const Call& call) {
    call.map.pet.DisablePetUntilEventsAreCleared();
    call.map.worldEffects.StartTimeFreeze(call.line.IntsFrom(1));
}

void GlowRed(const Call& call) {
    call.map.pet.DisablePetUntilEventsAreCleared();
    call.map.worldEffects.StartEvilRed();
}

void Tint(const Call& call) {
    constexpr float Full = 255;
    // Color parts are written from 0 to 255 and scaled down: 51 becomes 0.2, 255 becomes 1.
    const Color color{call.Number(1) / Full, call.Number(2) / Full, call.Number(3) / Full, 1};
    call.map.worldEffects.TintWorld(color, call.Seconds(4), call.line.IntsFrom(5));
}

void Spawn(const Call& call) {
    // Word 1 is the id, 0 if left out, and word 2 falls back to 1. Vanish reads its line the same
    // way, so the two can be written alike.
    call.map.worldEffects.SpawnEntity(call.line.Int(1).value_or(0), call.Number(2, 1),
                                      {call.Number(3), call.Number(4)});
}

void Vanish(const Call& call) {
    call.map.worldEffects.VanishEntity(call.line.Int(1).value_or(0), call.Number(2, 1),
                                       {call.Number(3), call.Number(4)});
}

}  // namespace

EventVerbs::List EventVerbs::World() {
    using T = VerbTable;
    return {{"gfx", T::Simply<PlayEffect>},
            {"show_picture", T::Simply<ShowPicture>},
            {"kill_picture", T::Simply<KillPicture>},
            {"battletransition", T::Simply<FlashBeforeBattle>},
            {"battlereturn", T::Simply<ReturnFromBattle>},
            {"bloom", T::Simply<SetBloom>},
            {"unbloom", T::Simply<[](const Call&) { ManagerPostProcessing::Unbloom(); }>},
            {"freeze_entities", T::Simply<Entities<&MapEntities::FreezeEntities>>},
            {"unfreeze_entities", T::Simply<Entities<&MapEntities::UnfreezeEntities>>},
            {"electrify_entities", T::Simply<Entities<&MapEntities::ElectrifyEntities>>},
            {"unelectrify_entities", T::Simply<Entities<&MapEntities::UnElectrifyEntities>>},
            {"spawn", T::Simply<Spawn>},
            {"vanish", T::Simply<Vanish>},
            {"start_time_freeze", T::Simply<Freeze>},
            {"stop_time_freeze", T::Simply<[](const Call& call) { call.map.worldEffects.StopTimeFreeze(); }>},
            {"start_evil_red", T::Simply<GlowRed>},
            {"stop_evil_red", T::Simply<[](const Call& call) { call.map.worldEffects.StopEvilRed(); }>},
            {"tint_world", T::Simply<Tint>},
            {"weather", T::Simply<[](const Call& call) { call.map.worldEffects.CreateWeather(call.line.Text(1)); }>},
            {"show_red_sky", T::Simply<[](const Call&) { ManagerPostProcessing::ShowRedSky(); }>}};
}
