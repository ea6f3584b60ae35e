/*
 * Plays the queued boxes one after another and then offers to buy more. Show starts the music and
 * calls OpenNextBox, which takes an opening from the current save's queue and gives it to Play.
 * The sequence built there calls OpenNextBox again at its end, until the queue is empty and
 * OfferMore brings in the button. From then on UpdateControl listens, and both ways out lead
 * through FadeToBlack. currentState separates these phases, while opening_, jump_ and nudge_ hold
 * the running tweens so that they can be stopped.
 */
#include "game/online/screens/UILumoboxes.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/online/core/GuestWords.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

using BoxType = Algorithms::LumoboxType;

constexpr const char* Texts = "ui-patch-113/lumobox-opening";
constexpr int RegularLine = 7, CosmicLine = 9;
constexpr int LevelLine = 37;  // in "ui/team"
constexpr double LeastSecondsToRead = 2, SecondsOfWindow = 0.5;
constexpr double BytesReadInASecond = 24;  // a kana has three, and takes as long as three Latin letters

constexpr Vec2 CreatureStart{30, 600};
constexpr float CreatureGround = 390;
constexpr float CreatureScale = 30 * 1.15f * 1.45f;
constexpr float Tallest = 720;  // from the ground to the upper edge
constexpr Vec2 WindowPlace{0, 100};
constexpr Vec2 ButtonPlace{0, 150};

// Just out of sight, for what stands on the lower edge.
Vec2 Below(const Object& object) {
    return {0, -object.Rect().Size().y};
}

bool IsBoxWaiting() {
    return SaveData::current && !SaveData::current->temp_queuedLumoboxOpenings.empty();
}

// Gives nothing when there is no save or the queue has run out. An entry without a monster is
// logged and passed over, so it can't hold up those behind it.
std::optional<LumoboxOpening> TakeOpening() {
    while (IsBoxWaiting()) {
        auto& queue = SaveData::current->temp_queuedLumoboxOpenings;
        // Has to be a copy, because pop destroys the front entry.
        const LumoboxOpening opening = queue.front();
        queue.pop();
        if (opening.reward.monster != nullptr) return opening;
        Log::Error("[ALGORITHMS] Null reward or monster in LumoBox Opening definition: {}",
                   static_cast<int32_t>(opening.boxType));
    }
    return std::nullopt;
}

// Who it is, at which level, and where it went.
std::string Introduce(const LumoboxOpening& opening) {
    const Algorithms::LumoboxReward& reward = opening.reward;
    const std::string name = Text::Replace(GameStrings::Get(Texts, reward.cosmic ? CosmicLine : RegularLine), "[name]",
                                           Text::Upper(reward.monster->GetLocalizedName()));
    const std::string level =
        Text::Replace(GameStrings::Get("ui/team", LevelLine), "[value]", std::to_string(reward.level));
    return fmt::format("{}\n{} · {}", name, level, GuestWords::WhereTo(opening.joinsParty));
}

// Longer words stay longer. They can be read while they come.
double SecondsToRead(std::string_view words) {
    // Measures bytes, not letters. 96 bytes take 96 / 24 - 0.5 = 3.5 seconds; 48 would take 1.5
    // and are raised to 2. The half second taken off is the time in which the window slides in.
    return std::max(LeastSecondsToRead, static_cast<double>(words.size()) / BytesReadInASecond - SecondsOfWindow);
}

}  // namespace

void UILumoboxes::Declare(Fields<UILumoboxes>& fields) {
    fields("platform", &UILumoboxes::platform);
    // Exactly three, in the order of the box types, because SetStage picks one by the type's
    // number.
    fields("boxes", &UILumoboxes::boxes).Count(3, 3);
    fields("creature", &UILumoboxes::creature);
    fields("explosion", &UILumoboxes::explosion);
    fields("window", &UILumoboxes::window);
    fields("windowLabel", &UILumoboxes::windowLabel);
    fields("buttonBuy", &UILumoboxes::buttonBuy);
    fields("blackOverlay", &UILumoboxes::blackOverlay);
}

// The map is kept by reference until the screen closes, so it has to outlive that.
void UILumoboxes::Show(ManagerMap& map, const std::string&) {
    Show(nullptr, [this, &map] { map.screens.Close(*this); });
}

void UILumoboxes::Show(Action, Action onClosed) {
    onClosed_ = std::move(onClosed);
    AudioManager::StartLumoBoxBGM();
    OpenNextBox();
}

void UILumoboxes::Closed(CloseReason reason) {
    // A map load can cut in at any moment, even in the middle of a box. The sequence must die
    // then, or its end would open the next box on a closed screen. The screen's own ways out stop
    // the music in FadeToBlack.
    if (reason != CloseReason::MapLoad) return;
    opening_.Kill();
    AudioManager::StopLumoBoxBGM();
    ScreenInput::HideBackButton();
}

void UILumoboxes::OpenNextBox() {
    // The jump and the nudge run beside the main sequence, so they are stopped on their own; a
    // leftover would move the creature or the platform of the next box.
    for (const Tween& tween : {opening_, jump_, nudge_}) tween.Kill();
    const auto opening = TakeOpening();
    opening ? Play(*opening) : OfferMore();
}

// Nothing but one closed box.
SkeletonGraphic& UILumoboxes::SetStage(BoxType type) {
    for (Object* object : {&creature->Owner(), &explosion->Owner(), window.Get(), buttonBuy.Get()})
        object->SetActive(false);
    windowLabel->SetText("");
    creature->SetData(nullptr);
    for (const Ref<SkeletonGraphic>& box : boxes) {
        box->ClearTracks();
        box->Owner().SetActive(false);
    }
    // The types are taken to start at 1: type 2 uses boxes[1]. A 0 would wrap round to a huge
    // index.
    SkeletonGraphic& box = *boxes[static_cast<size_t>(type) - 1];
    box.Owner().SetActive(true);
    box.Play("idle", true);
    box.SetToSetupPose();
    // Play fades a box out at its end, and the same one may be needed again.
    box.SetColor({});
    return box;
}

// --- One box

// Gives the scale to which it grows.
float UILumoboxes::PrepareCreature(const Algorithms::LumoboxReward& reward) {
    // Starts the creature at scale 0 and fully transparent, so that Explode can make it grow and
    // appear.
    creature->Rect().SetPosition(CreatureStart);
    creature->Rect().SetScale(0);
    creature->SetData(AssetDepot::RetrieveMonsterSkeleton(
        reward.monster->name, AssetDepot::MonsterSkeletonModelType::Scaled_Front, reward.cosmic, false));
    creature->Play("idle", true);
    creature->SetColor({1, 1, 1, 0});
    const auto& body = creature->GetData();
    // Without a skeleton there is no height to measure, and any scale will do.
    if (!body) return 1;
    // The scale at which the body just reaches the upper edge. If its height times UnitScale is
    // 10, that is 72: a frontScale of 1 gives about 50 and stays, while 2 gives about 100 and is
    // cut to 72.
    const float highest = Tallest / (body->Size().y * SkeletonGraphic::UnitScale);
    return std::min(reward.monster->bodyInfo.frontScale * CreatureScale, highest);
}

void UILumoboxes::Play(const OpeningDefinition& definition) {
    currentState = State::AnimatingBoxOpening;
    Configuration::UnloadUnusedAssetsIfPossible(true);
    const Vec2 beside{Rect().Size().x + platform->Rect().Size().x, 0};
    // The first box rises from below, later ones come in from the right.
    platform->Rect().SetPosition(hasOpenedBox_ ? beside : Below(*platform));
    window->Rect().SetPosition(Below(*window));
    // Must come before PrepareCreature, because it clears the creature's skeleton.
    SkeletonGraphic& box = SetStage(definition.boxType);
    const float scale = PrepareCreature(definition.reward);
    const std::string introduction = Introduce(definition);
    windowLabel->SetText(introduction);

    Sequence opening(*this);
    // The steps run one after another: the box shakes from 2.6 to 4.6 seconds, then bursts, and
    // the window comes at 8.2.
    opening.Append(Tween::Move(*platform, {}, 0.8)).Wait(1.8);
    opening.Call([&box] { box.Play("shake", true); }).Wait(2);
    opening.Call([this, &box, scale] { Explode(box, scale); }).Wait(0.3);
    opening.Append(Tween::Fade(box, 0, 0.3)).Wait(3);
    opening.Call([] { SFX::Play("capture-success"); });
    opening.Append(Tween::Move(*window, WindowPlace, SecondsOfWindow)).Wait(SecondsToRead(introduction));
    AppendLeaving(opening);
    opening_ = opening.OnEnd([this] { OpenNextBox(); });
}

void UILumoboxes::Explode(SkeletonGraphic& box, float creatureScale) {
    box.Play("explode", false);
    for (Object* object : {&explosion->Owner(), &creature->Owner(), window.Get()}) object->SetActive(true);
    explosion->ClearTracks();
    explosion->Play("animation", false);
    explosion->SetToSetupPose();
    SFX::Play("spawn");
    SFX::Play("fanfare-victory");
    hasOpenedBox_ = true;
    // Runs beside the main sequence and is over after 0.55 seconds, long before the window slides
    // in.
    jump_ = Sequence(*this)
                .Insert(0.1, Tween::Scale(creature->Owner(), creatureScale, 0.35))
                .Insert(0.1, Tween::Jump(creature->Owner(), {CreatureStart.x, CreatureGround}, 350, 1, 0.45))
                .Insert(0.1, Tween::Fade(*creature, 1, 0.3));
    // Knocks the platform down, shakes it and leaves it 60 lower, all within 0.8 seconds.
    nudge_ = Sequence(*this)
                 .Append(Tween::Move(*platform, {0, -100}, 0.1))
                 .Append(Tween::Shake(*platform, 0.1, {.strength = 100}))
                 .Append(Tween::Move(*platform, {0, -60}, 0.6));
}

// Sideways for the next box, downwards after the last.
void UILumoboxes::AppendLeaving(Sequence& opening) {
    // Decided while Play builds the sequence. The box being played has already left the queue, so
    // an empty queue means that it is the last.
    const bool isLast = !IsBoxWaiting();
    const Vec2 screen = Rect().Size();
    Sequence leaving(*this);
    leaving.SetEase(Ease::Linear).Insert(0, Tween::Move(*window, Below(*window), 0.15));
    leaving.Insert(0.5, isLast ? Tween::Move(*platform, Below(*platform) - Vec2{0, screen.y}, 0.7)
                               : Tween::Move(*platform, {-screen.x, 0}, 0.25));
    // The platform starts half a second after the window. With the waits, leaving takes 2.7
    // seconds after the last box and 0.85 between two.
    opening.Append(leaving).Wait(isLast ? 1.5 : 0.1);
}

// --- After the last one

void UILumoboxes::OfferMore() {
    currentState = State::TransitioningToPurchaseButton;
    SetStage(BoxType::GOLD);
    // Has to follow SetStage, which hides the button.
    buttonBuy->SetActive(true);
    platform->Rect().SetPosition(Below(*platform));
    buttonBuy->Rect().SetPosition(Below(*buttonBuy));
    opening_ = Sequence(*this)
                   .Append(Tween::Move(*platform, {}, 1.2))
                   .Append(Tween::Move(*buttonBuy, ButtonPlace, 0.6))
                   .OnEnd([this] {
                       // Set only when the button has arrived, so taps during the way in do
                       // nothing.
                       currentState = State::ShowingPurchaseButton;
                       ScreenInput::ShowBackButton(0.15f);
                   });
}

void UILumoboxes::UpdateControl() {
    if (currentState != State::ShowingPurchaseButton) return;
    if (ScreenInput::Tapped(buttonBuy)) {
        FadeToBlack(State::TransitioningToPremiumShopMenu, [] {
            // Looked up when the black is complete, as the map may be gone by then.
            if (ManagerMap::instance) ManagerMap::instance->screens.RequestSwitchFromLumoBoxSceneToPremiumShopScene();
        });
    } else if (UICancellationOverlayMobile::CheckForTrigger()) {
        SFX::PlayGenericMenuClose();
        ScreenInput::HideBackButton(0.1f);
        FadeToBlack(State::Closing, onClosed_);
    }
}

void UILumoboxes::FadeToBlack(State state, Action then) {
    // The new state comes first, so that UpdateControl ignores further taps while the screen
    // darkens.
    currentState = state;
    opening_.Kill();
    blackOverlay->FadeOut(0.2, FaderLayer::Black, [this, then = std::move(then)] {
        // The screen fades next, and what lies below the black would shine through.
        for (Object* part : Owner().Children()) part->SetActive(part == &blackOverlay->Owner());
        AudioManager::StopLumoBoxBGM();
        // Comes last, because it may close this screen or switch to another.
        if (then) then();
    });
}
