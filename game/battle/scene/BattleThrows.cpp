/*
 * Plays out what is thrown at the enemy: food, which is eaten on arrival, and a trap, which ends
 * in the rules' roll. For a trap, control runs from ThrowCaptureTrap through LetGo, Toss and
 * StartBlob to FinishHand, which reads the hand's score, ends the blob and has the rules decide
 * 1.75 seconds later. The steps are tied together by times rather than by waiting for one another,
 * so the constants must be changed together. A hand is optional throughout: without one, the trap
 * flies by itself and the score is 0.
 */
#include "game/battle/scene/BattleThrows.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/interface/AnimatedImage.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/results/UIHand.h"
#include "game/battle/scene/Battlefield.h"
#include "game/battle/scene/Fighter.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/save/SaveData.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr double FlightSeconds = 1.1;
// A little before the flight's end at 1.1, so the creature and the trap are already going when the
// last hop would finish.
constexpr double SecondsUntilInside = 1;
// Where the hand holds a trap, from the middle of the battlefield, and how large that is.
constexpr Vec2 OnThePalm{-480, -126};
constexpr float SizeOnThePalm = 2.6f;
// Counted from FinishHand. It must outlast EndBlob's sequence: 1.35 of stillness and 0.3 for the
// lantern make 1.65 seconds at the longest, so the lantern stands before the answer comes.
constexpr double SecondsUntilRoll = 1.75;
constexpr double ReturnSeconds = 0.45;
constexpr double LanternSeconds = 0.3;            // until it stands there, or is gone
constexpr int LikesLine = 33, DislikesLine = 34;  // of "ui/battle-ui"
constexpr int TasteOrder = 90;
constexpr float BlobScale = 1.2f;
constexpr const char* KicksGroup = "capture-kicks";

// With its short fade-in the flash starts transparent, and it is over after 0.01 + 0.1 + 0.2 =
// 0.31 seconds.
Battlefield::Flash Verdict(const Color& color) {
    return {.color = color, .in = 0.01, .hold = 0.1, .out = 0.2};
}

// The view points into the current save, so use it at once and don't keep it. Without a save it is
// empty.
std::string_view PlayerBody() {
    return SaveData::current ? std::string_view(SaveData::current->playerBody) : "";
}

}  // namespace

void BattleThrows::Declare(Fields<BattleThrows>& fields) {
    fields("throwingFoodTemplate", &BattleThrows::throwingFoodTemplate);
    fields("templateCaptureBlob", &BattleThrows::templateCaptureBlob);
    fields("captureThrowingDevice", &BattleThrows::captureThrowingDevice);
    fields("captureEnergyLoopSFX", &BattleThrows::captureEnergyLoopSFX);
    fields("handLayer", &BattleThrows::handLayer);
}

// It bounces once, turns twice and grows small in the distance.
Sequence BattleThrows::Toss(Object& thing, Vec2 from, float scale) {
    thing.Rect().SetPosition(from);
    thing.Rect().SetScale(scale);
    thing.Rect().SetRotation(0);
    thing.SetActive(true);
    const Vec2 goal = Manager().enemyFighter->GetSpawnPosition() + Vec2{0, 30};
    Sequence flight(*this);
    flight.Insert(0, Tween::Jump(thing, goal, 300, 2, FlightSeconds).SetSnapping())
        .Insert(0, Tween::RotateBy(thing, -720, 1))
        .Insert(0, Tween::Scale(thing, 0.7f, 0.9));
    return flight;
}

// ---- Food

void BattleThrows::ThrowFood(const DatabaseItems::Entry& food) {
    SetStatus(BattleUIStatus::THROWING_FOOD);
    // The template stays untouched for the next throw; the copy is destroyed when the jump ends.
    Object& copy = throwingFoodTemplate->Owner().Clone(throwingFoodTemplate->Owner().Parent());
    Image& image = *copy.Get<Image>();
    image.SetSprite(Cache::GetItemIconSprite(food));
    image.UseNativeSize();
    Toss(copy, Manager().playerFighter->GetSpawnPosition() + Vec2{-500, -200}, 3).CallAt(FlightSeconds, [this, &copy] {
        copy.Destroy();
        Manager().battlefield->Play({.name = "fx_eat", .on = BattleSide::Enemy, .scale = {0.8f, 0.8f}});
    });
}

void BattleThrows::ShowTaste(const BattleEvent& event, std::function<void()> read) {
    const std::string line = GameStrings::Get("ui/battle-ui", event.isLiked ? LikesLine : DislikesLine);
    // The name is escaped after it is put in capitals, so that the change of case can't spoil the
    // escapes. Any markup characters in it are then shown as text.
    const std::string text = Text::Replace(line, "[ENEMY_LUMORAN_NAME]", Markup::Escape(Text::Upper(event.name)));
    Manager().menus->dialogs->Tell(text, {.order = TasteOrder}, std::move(read));
    SFX::Play(event.isLiked ? "food-like" : "food-dislike");
}

// ---- The hand

void BattleThrows::ShowHand() {
    Manager().playerFighter->FadeTo(0, 0.7);
    // The prefab may fail to come, which is why each use of ViewHand checks it first.
    ViewHand = UIPrefabLoader::Spawn<UIHand>("ui-hand", handLayer.Get());
    if (ViewHand) ViewHand->Show();
}

void BattleThrows::DressHand(const DatabaseItems::Entry* trap) {
    if (ViewHand) ViewHand->RefreshHandSkins(trap, PlayerBody(), false);
}

void BattleThrows::HideHand() {
    constexpr float Seconds = 0.6f;
    Manager().playerFighter->FadeTo(1, Seconds);
    // Emptying ViewHand first means nobody can dress or throw with a hand that is already leaving.
    // The callback keeps its own Ref, since it needs the hand once the hiding is done.
    const Ref<UIHand> hand = std::exchange(ViewHand, nullptr);
    if (!hand) return;
    hand->Hide(Seconds, [hand] {
        hand->ClearHandSkeleton();
        hand->Owner().Destroy();
    });
}

// ---- Traps

void BattleThrows::ThrowCaptureTrap(const DatabaseItems::Entry& trap) {
    // The hand is given two callbacks, one for letting go and one for the end of its game. The
    // first holds a reference to the trap's entry, so that entry must outlive the throw.
    SetStatus(BattleUIStatus::CAPTURE_ANIMATION);
    Manager().SetComment("");
    Manager().ShowStatusBoxes(false);
    SFX::Play("capture-throw");
    if (ViewHand)
        return ViewHand->Throw(
            trap, PlayerBody(), [this, &trap] { LetGo(trap); }, [this] { FinishHand(); });
    LetGo(trap);
    // Stands in for the hand's game: the blob appears after 1 second and is ended after 2.2, which
    // leaves it 1.2 seconds of kicking.
    Tween::After(*this, 2 * FlightSeconds, [this] { FinishHand(); });
}

void BattleThrows::LetGo(const DatabaseItems::Entry& trap) {
    captureThrowingDevice->Initialize(trap);
    Toss(captureThrowingDevice->Owner(), OnThePalm, SizeOnThePalm).CallAt(SecondsUntilInside, [this] {
        Manager().enemyFighter->Vanish(0.2);
        captureThrowingDevice->Owner().SetActive(false);
        StartBlob();
    });
}

void BattleThrows::StartBlob() {
    AudioSource& hum = *captureEnergyLoopSFX;
    // The sound is fetched for the first trap only and kept on the source for later ones.
    if (hum.GetSound() == nullptr) hum.SetSound(Cache::GetSFXClip("capture-energy-loop", true, false));
    hum.SetLoop(true);
    hum.SetVolume(AudioManager::GetMaxSFXVolume());
    hum.Play();

    Object& blob = templateCaptureBlob->Owner().Clone(templateCaptureBlob->Owner().Parent());
    blob.Rect().SetScale(0);
    blob.SetActive(true);
    blob.Add<AnimatedImage>().Execute(Cache::GetGFXFrames("_capture_blob", "gfx/_capture_blob"),
                                      {.speed = 0.022f, .alwaysSetNativeSize = true});
    Tween::Scale(blob, BlobScale, 0.45);
    // Remembered for EndBlob, which is reached from FinishHand and not from here.
    currentTempCaptureBlob_ = &blob;
    StartKicks(blob);
}

// Whoever is inside kicks the ball out of shape, first here, then there, and it springs back.
void BattleThrows::StartKicks(Object& blob) {
    struct Kick {
        double after;
        Vec2 push, shape;
    };
    constexpr Kick Kicks[] = {{0.85, {-26, 4}, {1.16f, 0.9f}},
                              {0.5, {24, 6}, {1.2f, 0.88f}},
                              {0.35, {4, 34}, {0.86f, 1.2f}},
                              {0.7, {28, -4}, {1.22f, 0.86f}},
                              {0.25, {-28, 8}, {1.22f, 0.86f}}};
    constexpr double Bulge = 0.07, Spring = 0.4;
    Sequence inside(blob);
    // Waits until StartBlob's growth of 0.45 seconds is over, as both work on the blob's scale.
    // The id is what EndBlob ends the kicks by.
    inside.SetId(KicksGroup).Wait(0.45);
    for (const Kick& kick : Kicks) {
        // Shapes are relative to the blob's usual scale: the first kick's {1.16, 0.9} times 1.2
        // gives about {1.39, 1.08}, wide and flat. The push lasts 0.47 seconds, as long as bulge
        // and spring together.
        inside.Wait(kick.after)
            .Append(Tween::Scale(blob, kick.shape * BlobScale, Bulge).SetEase(Ease::OutQuad))
            .Join(Tween::Punch(blob, kick.push, Bulge + Spring, 4))
            .Append(Tween::Scale(blob, BlobScale, Spring).SetEase(Ease::OutElastic));
    }
    inside.SetLoops(-1);
}

void BattleThrows::EndBlob() {
    captureEnergyLoopSFX->Stop();
    // Taking the blob out of the field makes a second call harmless. With no blob there is no
    // lantern either, since ShowLantern is called from the sequence below.
    Object* blob = std::exchange(currentTempCaptureBlob_, nullptr).Get();
    if (blob == nullptr) return;
    // A last stillness before the answer.
    Tween::Kill(KicksGroup);
    blob->Get<AnimatedImage>()->running = false;
    // The kicks may have been cut off in mid-bulge, so the usual shape is restored first. They
    // loop without end and would otherwise go on pulling at the scale.
    Tween::Scale(*blob, BlobScale, 0.1);
    Sequence(*blob)
        .Wait(Configuration::IsGameplayPlatformMobile() ? 0.3 : 1.35)
        .Call([this] { ShowLantern(); })
        .Append(Tween::Scale(*blob, 0, LanternSeconds))
        .Call([blob] { blob->Destroy(); });
}

// The light draws together into the lantern, which stands where the creature stood until the answer is known.
void BattleThrows::ShowLantern() {
    // The same object that was thrown. It grows during the 0.3 seconds in which the blob shrinks,
    // and no position is set, so it stands where the toss brought it.
    Object& lantern = captureThrowingDevice->Owner();
    lantern.Rect().SetRotation(0);
    lantern.Rect().SetScale(0);
    lantern.SetActive(true);
    Tween::Scale(lantern, 1.6f, LanternSeconds).SetEase(Ease::OutBack);
}

void BattleThrows::FinishHand() {
    const Ref<UIHand> hand = std::exchange(ViewHand, nullptr);
    // Read before the hand is destroyed below, and carried by value to the roll.
    const int32_t score = hand ? hand->GetScore() : 0;
    Log::Info("Hand: Finished with a score of {}", score);
    if (hand) {
        hand->ClearHandSkeleton();
        hand->Owner().Destroy();
    }
    EndBlob();
    Tween::After(*this, SecondsUntilRoll, [this, score] { Manager().Show(Rules().DecideCaptureSuccess(score)); });
}

void BattleThrows::ShowCaught() {
    Manager().battlefield->PerformFlash(Verdict({1, 1, 1, 1}));
    // Waits until the flash is nearly gone, then hops twice on the spot.
    Sequence(*this).Wait(0.3).Append(Tween::JumpBy(captureThrowingDevice->Owner(), {}, 50, 2, 0.8));
}

// Takes back what the throw and the hand changed: the status boxes, the vanished enemy and the
// faded creature of the player. The lantern is switched off only once it has shrunk, ready for the
// next Toss.
void BattleThrows::ShowBrokeFree() {
    SetStatus(BattleUIStatus::SHOWDOWN);
    Manager().battlefield->PerformFlash(Verdict({1, 0, 0, 1}));
    Manager().ShowStatusBoxes(true);
    Object& lantern = captureThrowingDevice->Owner();
    Tween::Scale(lantern, 0, LanternSeconds).OnEnd([&lantern] { lantern.SetActive(false); });
    Manager().enemyFighter->Return(ReturnSeconds);
    Manager().playerFighter->FadeTo(1, ReturnSeconds);
}
