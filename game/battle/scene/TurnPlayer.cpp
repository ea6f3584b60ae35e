/*
 * Plays battle events from a queue as a chain of steps. Play adds events and starts the chain if
 * it rests; Advance then takes them in order, and Present announces each one, runs the handler for
 * its kind and refreshes the boxes. Where a step takes time, Advance returns, and a timer or the
 * handler's callback calls it again later. When the queue is empty, Finish lets go of the assets
 * and leads to the exit if the battle has ended.
 */
#include "game/battle/scene/TurnPlayer.h"

#include "engine/tween/Tween.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/rules/EventStep.h"
#include "game/battle/scene/BattleAssets.h"
#include "game/battle/scene/BattleExits.h"
#include "game/battle/scene/Battlefield.h"
#include "game/battle/scene/BattleStory.h"
#include "game/battle/scene/BattleThrows.h"
#include "game/battle/scene/Fighter.h"
#include "game/battle/scene/FloatingLabels.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/battle/scene/SkillShow.h"
#include "game/foundation/audio/SFX.h"

namespace {

using Kind = BattleEvent::Kind;

constexpr float LabelSeconds = 1.2f;
constexpr int LabelDistance = 210;
constexpr int FaintsLine = 20;  // of "ui/battle"

bool IsEntrance(const BattleEvent& event) {
    return event.kind == Kind::Appeared || event.kind == Kind::Summoned;
}

}  // namespace

// A kind without a row gets no handler; Present then shows only its words, label, effect and
// sound, and the boxes.
TurnPlayer::Handler TurnPlayer::HandlerOf(Kind kind) {
    constexpr std::pair<Kind, Handler> Handlers[] = {
        {Kind::Appeared, &TurnPlayer::ShowEntrance},    {Kind::Summoned, &TurnPlayer::ShowEntrance},
        {Kind::SkillUsed, &TurnPlayer::ShowSkill},      {Kind::HurtItself, &TurnPlayer::ShowDamage},
        {Kind::HurtByEffect, &TurnPlayer::ShowDamage},  {Kind::HealedByEffect, &TurnPlayer::ShowHeal},
        {Kind::Escaped, &TurnPlayer::ShowEscape},       {Kind::Fainted, &TurnPlayer::ShowFaint},
        {Kind::TurnBegun, &TurnPlayer::AskPlayer},      {Kind::ReplacementNeeded, &TurnPlayer::AskPlayer},
        {Kind::FoodThrown, &TurnPlayer::ShowThrow},     {Kind::TrapThrown, &TurnPlayer::ShowThrow},
        {Kind::FoodTasted, &TurnPlayer::ShowTaste},     {Kind::Caught, &TurnPlayer::ShowCapture},
        {Kind::BrokeFree, &TurnPlayer::ShowCapture},    {Kind::Story, &TurnPlayer::ShowStory},
        {Kind::ElementChanged, &TurnPlayer::ShowStory},
    };
    const auto found = std::ranges::find(Handlers, kind, [](const auto& row) { return row.first; });
    return found == std::end(Handlers) ? nullptr : found->second;
}

// ---- The chain

void TurnPlayer::Play(BattleEvents events) {
    // Has to read the events before the next line moves them into the queue.
    BattleAssets::FetchFor(events, held_.emplace_back());
    std::ranges::move(events, std::back_inserter(queue_));
    // While a chain is running the new events only join the queue, because a second Advance would
    // play two events at a time.
    if (!std::exchange(isPlaying_, true)) Advance();
}

// Goes on until something takes time.
void TurnPlayer::Advance() {
    while (!queue_.empty()) {
        // The event stays at the front during this wait, and the timer's Present takes it from
        // there.
        if (const float before = EventStep::Of(queue_.front()).before; before > 0) {
            Tween::After(*this, before, [this] {
                if (Present()) Advance();
            });
            return;
        }
        // False means that a timer or a callback will call Advance again, so the loop must not go
        // on by itself.
        if (!Present()) return;
    }
    Finish();
}

// Shows the next event. True when the one after it follows at once.
bool TurnPlayer::Present() {
    // Taken off the queue first, so that the look at the front further down sees the event that
    // follows.
    const BattleEvent event = std::move(queue_.front());
    queue_.pop_front();
    Announce(event);
    const Handler handler = HandlerOf(event.kind);
    // Without a handler the wait is 0 and not none, as none would stop the chain for good.
    const Wait wait = handler != nullptr ? (this->*handler)(event) : 0;
    // For entrances the snapshot goes to SummonLumoran instead, which the handler has just called.
    if (!IsEntrance(event)) RefreshBoxes(event);
    if (!wait) return false;

    // The first two come together.
    if (event.kind == Kind::Appeared && !queue_.empty() && queue_.front().kind == Kind::Appeared) return true;
    // A handler that asks for 1.5 seconds and a step with 0.5 after it make 2 seconds.
    const double seconds = *wait + EventStep::Of(event).after;
    // With nothing to wait for, the caller goes on at once and no timer is set.
    if (seconds <= 0) return true;
    Tween::After(*this, seconds, [this] { Advance(); });
    return false;
}

void TurnPlayer::Announce(const BattleEvent& event) {
    const EventStep& step = EventStep::Of(event);
    // Whatever shows itself on the field would seem to come from what was said last.
    const std::string comment = EventStep::CommentOn(event);
    // An empty comment wipes the last one when an effect or a label is about to show. With neither
    // of them the old words stay.
    if (!comment.empty() || step.showsEffect || step.label.line != 0) Manager().SetComment(comment);
    if (step.showsEffect) Manager().battlefield->PerformStatusEffectAnimation(event.side, event.effect);
    if (step.label.line != 0) {
        Manager().labels->ShowGeneric(event.side, EventStep::LabelOn(event),
                                      {LabelSeconds, step.label.size, LabelDistance, step.label.height});
    }
    if (!step.sound.empty()) SFX::Play(step.sound);
}

// An event carries a snapshot only for the sides it touches; the other fighter keeps what it
// shows.
void TurnPlayer::RefreshBoxes(const BattleEvent& event) {
    for (const BattleSide side : {BattleSide::Player, BattleSide::Enemy}) {
        if (event.BoxOf(side)) Manager().FighterOf(side).Refresh(*event.BoxOf(side));
    }
}

void TurnPlayer::Finish() {
    // From here on the next Play starts a new chain.
    isPlaying_ = false;
    // A trap is still in the air when its event has been shown.
    if (Status() != BattleUIStatus::CAPTURE_ANIMATION) held_.clear();
    // Asked only once the queue is empty, since the rules may have ended the battle while its last
    // events were still to be shown.
    if (const std::optional<BattleEnd>& end = Rules().GetEnd()) Manager().exits->Leave(*end);
}

// ---- What single events show beyond their words

TurnPlayer::Wait TurnPlayer::ShowEntrance(const BattleEvent& event) {
    using Entrance = Fighter::Entrance;
    const bool isOpening = event.kind == Kind::Appeared && event.side == BattleSide::Player;
    // A quick entrance goes before the rest: even the player's first creature then comes at once.
    const Entrance entrance = event.isQuick ? Entrance::AtOnce : isOpening ? Entrance::WithoutCry : Entrance::Animated;
    // An entrance needs the snapshot of its own side, which is used here without asking whether
    // there is one.
    Manager().FighterOf(event.side).SummonLumoran(*event.BoxOf(event.side), entrance);
    return 0;
}

TurnPlayer::Wait TurnPlayer::ShowSkill(const BattleEvent& event) {
    // The time line runs on after this object is gone, and its length becomes the wait.
    return SkillShow(Manager(), event).ExecuteSkill();
}

TurnPlayer::Wait TurnPlayer::ShowDamage(const BattleEvent& event) {
    Manager().FighterOf(event.side).ShowDamage(event.amount);
    // The second amount of the event goes to the opposite side, as healing.
    Manager().labels->ShowHeal(Other(event.side), event.otherAmount);
    return 0;
}

TurnPlayer::Wait TurnPlayer::ShowHeal(const BattleEvent& event) {
    Manager().labels->ShowHeal(event.side, event.amount);
    return 0;
}

TurnPlayer::Wait TurnPlayer::ShowEscape(const BattleEvent& event) {
    Manager().FighterOf(event.side).PerformEscapeAnimation();
    return 0;
}

// After a skill it has been seen and said already.
TurnPlayer::Wait TurnPlayer::ShowFaint(const BattleEvent& event) {
    const double seconds = Manager().FighterOf(event.side).PerformFaintAnimation();
    // No time means that the fall was already shown, so the words are left out too.
    if (seconds <= 0) return 0;
    Manager().SetComment(EventStep::Fill(FaintsLine, event));
    return seconds + Fighter::AfterFainting;
}

// Doesn't hold the chain until the player has chosen; events that are still queued go on.
TurnPlayer::Wait TurnPlayer::AskPlayer(const BattleEvent&) {
    Manager().BeginDecisionMaking();
    return 0;
}

// Asks for no wait of its own, so the chain can reach its end while the thing still flies. Finish
// keeps the assets for that case.
TurnPlayer::Wait TurnPlayer::ShowThrow(const BattleEvent& event) {
    BattleThrows& throws = *Manager().throws;
    event.kind == Kind::FoodThrown ? throws.ThrowFood(*event.item) : throws.ThrowCaptureTrap(*event.item);
    return 0;
}

TurnPlayer::Wait TurnPlayer::ShowTaste(const BattleEvent& event) {
    // The status is set before Advance, because what follows, Finish among it, may read it.
    Manager().throws->ShowTaste(event, [this] {
        SetStatus(BattleUIStatus::SHOWDOWN);
        Advance();
    });
    // The chain rests until the callback above calls Advance.
    return std::nullopt;
}

TurnPlayer::Wait TurnPlayer::ShowCapture(const BattleEvent& event) {
    event.kind == Kind::Caught ? Manager().throws->ShowCaught() : Manager().throws->ShowBrokeFree();
    return 0;
}

TurnPlayer::Wait TurnPlayer::ShowStory(const BattleEvent& event) {
    // A story step decides for itself how long the chain waits.
    if (event.kind == Kind::Story) return Manager().story->ShowStep(event);
    Manager().story->ShowElement(*event.element);
    return 0;
}
