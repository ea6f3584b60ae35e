/*
 * Puts temporary effects over the whole map by handing work to three helpers: the picture gets
 * looks and tints, the entities get frozen or hidden, and the stage supplies the layers and puffs.
 * Freezing and the red glow both begin by ending an earlier freeze, so neither is stacked on old
 * ice. Entities are looked up by id at the moment of the call, and an unknown id ends the call
 * without an effect. Liquids and weathers are stored layouts built onto a layer of the stage; a
 * missing one is logged and the map goes on without it.
 */
#include "game/overworld/MapWorldEffects.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/tween/Tween.h"
#include "game/core/ServiceResources.h"
#include "game/data/DatabaseMaps.h"
#include "game/foundation/assets/LayoutAsset.h"
#include "game/overworld/ManagerPostProcessing.h"
#include "game/overworld/MapEntities.h"
#include "game/overworld/MapPicture.h"
#include "game/overworld/MapStage.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"

namespace {

constexpr float FreezeSeconds = 1, ThawSeconds = 0.1f;
constexpr double FadeOutSeconds = 0.4, WeatherSeconds = 1.2;
constexpr Color EvilRed{1, 0, 0, 1};
constexpr float IceOnGround = 0.55f, RedStrength = 0.6f;  // what stands there can still be made out
constexpr const char* Miasma = "miasma-miasmord";

// A stored overlay that covers a layer of the map.
Object* Lay(std::string_view folder, std::string_view name, Object& layer) {
    const std::string path = fmt::format("{}/{}", folder, name);
    if (const LayoutAsset overlay = ServiceResources::LoadAsset<LayoutAsset>(path)) return overlay.Build(&layer);
    Log::Error("[ManagerMap] There is no {}", path);
    return nullptr;
}

}  // namespace

// --- Ice, fire and colours

void MapWorldEffects::StartTimeFreeze(const Ids& idsToFreeze) {
    // Thaws whoever an earlier freeze still holds, so that afterwards the ids given now decide who
    // stands still. It has to come before the new ice, because it uncovers that same kind of look.
    StopTimeFreeze();
    ManagerPostProcessing::Aberration(FreezeSeconds, 1);
    auto ice = std::make_shared<Look>(Look::Kind::Ice);
    ice->values[0] = IceOnGround;
    picture_.Cover(std::move(ice));
    entities_.FreezeEntities(idsToFreeze);
}

void MapWorldEffects::StopTimeFreeze() {
    picture_.Uncover(Look::Kind::Ice);
    ManagerPostProcessing::Unaberration(ThawSeconds);
    // It is not remembered who was frozen, so all but pets are released, and empty references are
    // skipped.
    Ids everybody;
    for (const Ref<Entity>& entity : entities_.All()) {
        if (entity && !entity->isPet) everybody.push_back(entity->id);
    }
    entities_.UnfreezeEntities(everybody);
}

void MapWorldEffects::StartEvilRed() {
    StopTimeFreeze();
    auto glow = std::make_shared<Look>(Look::Kind::Plasma);
    glow->color = EvilRed;
    glow->values[0] = RedStrength;
    glow->values[1] = 0;  // it stands still
    picture_.Cover(std::move(glow));
}

void MapWorldEffects::StopEvilRed() {
    picture_.Uncover(Look::Kind::Plasma);
}

// The picture and the bodies are tinted separately, with the same colour and duration, which is
// what lets the ids to ignore keep their own colours.
void MapWorldEffects::TintWorld(const Color& color, float duration, const Ids& idsToIgnore) {
    picture_.Tint(color, duration);
    for (const Ref<Entity>& entity : entities_.All()) {
        if (!entity || std::ranges::find(idsToIgnore, entity->id) != idsToIgnore.end()) continue;
        // Who has been faded out stays hidden, and who has turned dark red stays so.
        if (Image* body = entity->GetBodyDisplay()) {
            Tween dusk = Tween::TintOnly(*body, color, duration);
            // The id lets the next map end these tweens. The body's light is worked out again at
            // each step, while the tint is still changing.
            dusk.SetEase(Ease::Linear).SetId(MapStage::OfThisMap).OnStep([entity] { entity->LightSpineBody(); });
        }
    }
}

// --- Who comes and goes

void MapWorldEffects::SpawnEntity(int32_t id, float scale, Vec2 offset, Through through) {
    const Entity* entity = entities_.GetEntityByID(id);
    if (entity == nullptr) return;
    stage_->PlayGFX(through == Through::Warpstone ? "fx_map_warpstone_in" : "fx_map_summon", entity->x, entity->y,
                    {scale, scale}, offset);
    // The puff starts first; the body is then hidden and comes back 0.7 seconds later, under cover
    // of the effect.
    ShowSoon(id);
}

void MapWorldEffects::ShowSoon(int32_t id) {
    Entity* entity = entities_.GetEntityByID(id);
    if (entity == nullptr) return;
    entity->SetBodyVisible(false);
    Tween::After(*entity, SecondsUntilSeen, [entity] { entity->SetBodyVisible(true); });
}

void MapWorldEffects::VanishEntity(int32_t id, float scale, Vec2 offset) {
    Entity* entity = entities_.GetEntityByID(id);
    if (entity == nullptr) return;
    // Shown first, so that somebody who was hidden is seen in the puff before going 0.4 seconds
    // later.
    entity->SetBodyVisible(true);
    stage_->PlayGFX("fx_map_summon", entity->x, entity->y, {scale, scale}, offset);
    Tween::After(*entity, FadeOutSeconds, [entity] { entity->SetBodyVisible(false); });
}

// --- Water and weather

void MapWorldEffects::LoadMapLiquid(int32_t mapID) {
    const std::string& liquid = DatabaseMaps::GetMap(mapID).liquid;
    if (!Text::IsBlank(liquid)) Lay("liquids", liquid, *stage_->liquidLayer);
}

void MapWorldEffects::LoadMapWeather(int32_t mapID) {
    const std::string& weather = DatabaseMaps::GetMap(mapID).weather;
    // The map's own weather wins; the save is asked about the miasma only when the map names none.
    if (!Text::IsBlank(weather))
        Lay("weathers", weather, *stage_->weatherLayer);
    else if (SaveData::current->ShouldSpawnMiasmordMiasmaWeather(mapID))
        Lay("weathers", Miasma, *stage_->weatherLayer);
}

void MapWorldEffects::CreateWeather(std::string_view name) {
    // An empty name adds nothing, and it does not take away what already lies on the layer.
    Object* weather = name.empty() ? nullptr : Lay("weathers", name, *stage_->weatherLayer);
    if (weather != nullptr) Panel::Appear(*weather, WeatherSeconds);
}
