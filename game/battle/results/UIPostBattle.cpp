/*
 * Runs the results of a won battle as a state machine whose state is CURRENT_MODE. Show fills the
 * cards, builds results_ from the ledger and slides the sidebar in; ShowSummary rolls the gains,
 * and GoOn leads on to the prompts that results_ hands out one by one. ExecuteAction opens the
 * panel for the current prompt_, or calls Finish when there is none. The steps set Animating first
 * and a waiting mode in their last callback, so Update ignores presses while things move.
 */
#include "game/battle/results/UIPostBattle.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "game/battle/results/ResultScreens.h"
#include "game/battle/results/UIPostBattleEvolution.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/UIUtilities.h"

namespace {

constexpr const char* Texts = "ui/post-battle";
constexpr int GrownLine = 1, NewSkillLine = 2, ReplaceQuestion = 4, GiveUpQuestion = 6;

// Show pushes the cards and the exit sign aside by CardWay and ShowSummary moves them back by the
// same amount, so both must use one value or they end beside their places.
constexpr int CardWay = 500, SidebarWay = 800;
constexpr double SecondsBetweenCards = 0.13;
constexpr float GainSeconds = 2;
constexpr float SecondsBetweenGainSounds = 0.09f;
constexpr float DimmedAlpha = 0.5f;
constexpr double ShrinkSeconds = 0.25;
constexpr double NewCardSeconds = 0.9;
constexpr double SecondsUntilBanner = 0.2;
constexpr Vec2 NewSkillPlace{-250, 50}, NewSkillBeforeChoice{-310, 50}, NewSkillAboveChoice{-310, 370};
constexpr Vec2 CursorPlace{-320, 105};  // from the middle of a skill's card
constexpr int32_t SkillColumns = 2;

std::string About(int line, Unit& unit) {
    return Text::Replace(GameStrings::Get(Texts, line), "[NICKNAME]", ResultScreens::NameOf(unit));
}

// The skills lie in rows of two, so a row step counts as two places: from card 1, a list step of 1
// leads to card 3. Row steps win over left and right.
int32_t ReadCursorStep() {
    if (const int rows = ScreenInput::ListStep()) return rows * SkillColumns;
    return ScreenInput::Right() ? 1 : ScreenInput::Left() ? -1 : 0;
}

}  // namespace

void UIPostBattle::Declare(Fields<UIPostBattle>& fields) {
    fields("sidebarRT", &UIPostBattle::sidebarRT);
    fields("exitRT", &UIPostBattle::exitRT);
    fields("coinsBar", &UIPostBattle::coinsBar);
    // Show and ShowSummary pair slots with party units by index, so a full party needs this many
    // cards.
    fields("slots", &UIPostBattle::slots).Count(Party::MostUnits, Party::MostUnits);
    fields("coinsLabel", &UIPostBattle::coinsLabel);
    fields("contextFader", &UIPostBattle::contextFader);
    fields("infoLevelUp", &UIPostBattle::infoLevelUp);
    fields("promptLevelUp", &UIPostBattle::promptLevelUp);
    fields("promptNewSkill", &UIPostBattle::promptNewSkill);
    fields("newSkillGoesOn", &UIPostBattle::newSkillGoesOn);
    fields("promptLevelUpLabel", &UIPostBattle::promptLevelUpLabel);
    fields("promptNewSkillLabel", &UIPostBattle::promptNewSkillLabel);
    fields("infoNewSkill", &UIPostBattle::infoNewSkill);
    fields("replaceSkillsWindow", &UIPostBattle::replaceSkillsWindow);
    fields("replaceSkillCursor", &UIPostBattle::replaceSkillCursor);
    fields("replaceSkillSlots", &UIPostBattle::replaceSkillSlots).Count(Unit::MostSkills, Unit::MostSkills);
    // Without both sprites RefreshReplaceCursor still moves the cursor but leaves the frames as
    // they are.
    fields("sprite_skillSlotRegular", &UIPostBattle::sprite_skillSlotRegular).Optional();
    fields("sprite_skillSlotHighlighted", &UIPostBattle::sprite_skillSlotHighlighted).Optional();
}

// --- What everybody has gained

void UIPostBattle::Show(BattleRewards& rewards, Action completion) {
    CURRENT_MODE = Animating;
    finishCallback = std::move(completion);
    dialogs_.prefab = ResultScreens::DialogPrefab;
    dialogs_.sortingOrder = ResultScreens::DialogOrder;
    AudioManager::StartVictoryFanfare();
    // The cards start from how things were, so they are filled before anything is paid out.
    const std::vector<UnitPtr>& units = rewards.party->units;
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i]->Owner().SetActive(i < units.size());
        if (i < units.size()) slots[i]->Populate(*units[i], 0);
        Utilities::TranslateAnchoredPositionX(slots[i]->Owner(), CardWay);
    }
    // From here on the units hold their new values, and it is known who will evolve, so those
    // scenes can be read ahead while the player is busy with this screen.
    results_.emplace(rewards);
    for (const UnitPtr& unit : results_->GetEvolving()) UIPostBattleEvolution::Prefetch(*unit, evolutions_);

    // This can scale and shift the sidebar, so it has to come before its resting place is read
    // below; otherwise the slide would end at the unfitted place.
    FitPhone();
    const Vec2 place = sidebarRT->Rect().Position();
    Utilities::TranslateAnchoredPositionX(*sidebarRT, SidebarWay);
    Tween::Move(*sidebarRT, place, 0.4).OnEnd([this, &rewards] { ShowSummary(rewards); });
    Utilities::TranslateAnchoredPositionX(*exitRT, CardWay);
    coinsBar->SetActive(false);
}

std::vector<UnitPtr> UIPostBattle::GetEvolving() const {
    return results_ ? results_->GetEvolving() : std::vector<UnitPtr>();
}

// Without a phone profile the layout stays as it is. The upward or downward shift is for phones
// that are not square.
void UIPostBattle::FitPhone() {
    const auto* profile = ServiceMobile::PhoneProfile();
    if (profile == nullptr) return;
    const bool isSquare = profile->HasTag("square");
    sidebarRT->Rect().SetScale(isSquare ? 1.345f : 1.3f);
    if (!isSquare) Utilities::TranslateAnchoredPositionY(*sidebarRT, 110);
    coinsBar->Rect().SetPosition(profile->postBattleCoinsBoxPosition);
}

void UIPostBattle::ShowSummary(const BattleRewards& rewards) {
    // Without coins the bar stays hidden, as Show has left it.
    if (rewards.coins > 0) {
        coinsLabel->SetText(fmt::format("+{}", rewards.coins));
        ResultScreens::PopUp(*coinsBar);
        SFX::Play("money-earn");
    }
    Sequence summary(*this);
    double at = 0;
    // The cards start 0.13 seconds apart and need 0.3 to arrive. With three units the loop leaves
    // `at` at 0.39, so the exit sign starts at 0.69 and presses count from 1.19, while gains may
    // still be rolling.
    for (size_t i = 0; i < std::min(slots.size(), rewards.party->units.size()); ++i, at += SecondsBetweenCards) {
        summary.Insert(at, Tween::MoveBy(slots[i]->Owner(), {-CardWay, 0}, 0.3));
        if (rewards.experience[i] <= 0 || rewards.experienceApplicationResults[i].interruptedDueToFaintedState)
            continue;
        // The call comes after the loop has ended, so it keeps its own copies of the slot, the
        // gain and the unit.
        summary.CallAt(at + 0.45, [slot = slots[i], gain = rewards.experience[i], unit = rewards.party->units[i]] {
            slot->ShowGain(gain, GainSeconds, unit.get());
        });
    }
    summary.Insert(at + 0.3, Tween::MoveBy(*exitRT, {-CardWay, 0}, 0.4));
    summary.CallAt(at + 0.8, [this] { CURRENT_MODE = Summary; });
}

// --- A frame

void UIPostBattle::Update() {
    // This comes before the early returns because cards can go on rolling after the player has
    // left the summary.
    UpdateGainSound();
    if (dialogs_.UpdateControl()) return;
    if (CURRENT_MODE == ReplaceSkill) return UpdateReplaceSkill();
    // Animating, Confirmation and Finished are missing here on purpose: in those modes a press
    // does nothing on this screen itself.
    const bool waits = CURRENT_MODE == Summary || CURRENT_MODE == LevelUp || CURRENT_MODE == LearnSkill;
    if (waits && ScreenInput::GoesOn(ScreenInput::Finger::Down)) GoOn();
}

// One sound serves all the cards together, however many roll. The timer is checked once a frame,
// so at 60 frames a second it plays on every sixth frame, about 0.1 seconds apart.
void UIPostBattle::UpdateGainSound() {
    gainSoundTimer += Time::Delta();
    if (gainSoundTimer < SecondsBetweenGainSounds) return;
    gainSoundTimer = 0;
    const auto isRolling = [](const Ref<SlotTeam>& slot) { return slot->isDoingGainAnimation; };
    if (std::ranges::any_of(slots, isRolling)) SFX::PlayGenericCursorMove();
}

// What is shown makes way for the next prompt. A new skill stays while a place is found for it.
void UIPostBattle::GoOn() {
    // The mode is swapped at once, so a second press during the animation finds Animating and
    // cannot skip a prompt.
    const int32_t mode = std::exchange(CURRENT_MODE, Animating);
    SFX::PlayGenericSelect();
    if (mode == Summary) {
        ResultScreens::Cover(*contextFader, ResultScreens::TransparentBlack);
        Tween::Fade(*contextFader, DimmedAlpha, 0.4);
        return ShowNext();
    }
    if (mode == LevelUp) {
        ResultScreens::FoldAway(*promptLevelUp, 0.2);
        // The next prompt waits for this fold, which is the longer of the two, so the banner is
        // gone by then as well.
        ResultScreens::FoldAway(infoLevelUp->Owner(), ShrinkSeconds).Call([this] { ShowNext(); });
        return;
    }
    // The next prompt is fetched before anything folds, because it decides whether the new skill
    // stays. Both ways then go to ExecuteAction; ShowNext would fetch again and lose this one.
    prompt_ = results_->Next();
    if (prompt_ && prompt_->kind == Prompt::Kind::ReplaceSkill) return ExecuteAction();
    ResultScreens::FoldAway(*promptNewSkill, ShrinkSeconds).Call([this] { ExecuteAction(); });
}

// --- The prompts

void UIPostBattle::ShowNext() {
    prompt_ = results_->Next();
    ExecuteAction();
}

void UIPostBattle::ExecuteAction() {
    CURRENT_MODE = Animating;
    if (!prompt_) return Finish();
    switch (prompt_->kind) {
        case Prompt::Kind::LevelUp:
            return ShowLevelUp();
        case Prompt::Kind::LearnSkill:
            return ShowNewSkill();
        case Prompt::Kind::ReplaceSkill:
            return OpenReplaceSkill();
    }
}

void UIPostBattle::ShowLevelUp() {
    // The card in the list has shown the old level so far.
    for (const Ref<SlotTeam>& slot : slots) {
        // The card is found by the unit's address, not by its name, so two units with the same
        // nickname are not mixed up.
        if (slot->shown == prompt_->unit.get()) slot->Populate(*prompt_->unit, 0);
    }
    // A LevelUp prompt has to carry its progress, which is dereferenced here.
    infoLevelUp->Populate(*prompt_->unit, *prompt_->progress);
    promptLevelUpLabel->SetText(About(GrownLine, *prompt_->unit));
    ResultScreens::PopUp(infoLevelUp->Owner());
    // Presses count once the banner has popped up, which itself starts 0.2 seconds after the
    // panel.
    ResultScreens::PopUp(*promptLevelUp).Call([this] { CURRENT_MODE = LevelUp; }).SetDelay(SecondsUntilBanner);
    SFX::Play("p1-ui-shop-open");
}

void UIPostBattle::ShowNewSkill() {
    // An earlier skill may have left the panel above the choice and its hint hidden, so both are
    // put back here.
    promptNewSkill->Rect().SetPosition(NewSkillPlace);
    promptNewSkillLabel->SetText(About(NewSkillLine, *prompt_->unit));
    Panel::Show(*newSkillGoesOn, true);
    infoNewSkill->Populate(prompt_->skill);
    ResultScreens::PopUp(*promptNewSkill).Call([this] { CURRENT_MODE = LearnSkill; }).SetDelay(SecondsUntilBanner);
    SFX::Play("p1-ui-use-item");
}

void UIPostBattle::Finish() {
    ScreenInput::HideBackButton();
    Sequence(*this).Append(Tween::Fade(*contextFader, 1, 1)).Wait(0.2).Call([this] {
        CURRENT_MODE = Finished;
        AudioManager::StopVictoryFanfare();
        // The callback is taken out of the member before it runs, so it runs once, and from a
        // local that does not depend on this screen, which its owner may destroy in it.
        if (const Action completion = std::exchange(finishCallback, nullptr)) completion();
    });
}

// --- Which skill makes room

void UIPostBattle::OpenReplaceSkill() {
    Panel::Show(*newSkillGoesOn, false);
    promptNewSkill->Rect().SetPosition(NewSkillBeforeChoice);
    Tween::Move(*promptNewSkill, NewSkillAboveChoice, 0.45);
    replaceSkillsWindow->Populate(prompt_->unit);
    replaceCursorIndex = 0;
    replaceSkillCursor->SetActive(false);
    // Places the cursor while it is still hidden, so that it is on the first card when the window
    // has opened.
    RefreshReplaceCursor();
    ResultScreens::PopUp(replaceSkillsWindow->Owner(), 0.3, 0.2).Call([this] {
        Panel::Show(*replaceSkillCursor, true);
        CURRENT_MODE = ReplaceSkill;
        ScreenInput::ShowBackButton(ResultScreens::BackButtonSeconds);
    });
    SFX::Play("p1-ui-notification");
}

// A tap picks a card and asks about it in the same frame. Keys move first and ask on confirm; a
// frame with a step returns early, so a confirm in it is ignored.
void UIPostBattle::UpdateReplaceSkill() {
    const int tapped = ScreenInput::TappedOf(replaceSkillSlots);
    if (tapped >= 0) {
        replaceCursorIndex = tapped;
        RefreshReplaceCursor();
    } else if (const int32_t step = ReadCursorStep()) {
        // The clamp keeps the index valid for the cards and for the unit's skills: from 3, a step
        // of 2 gives 5 and stays at 3.
        replaceCursorIndex = std::clamp(replaceCursorIndex + step, 0, Unit::MostSkills - 1);
        SFX::PlayGenericCursorMove();
        return RefreshReplaceCursor();
    }
    if (tapped >= 0 || ScreenInput::Confirm()) {
        AskToClose(NameSkills(GameStrings::Get(Texts, ReplaceQuestion)), [this] {
            PostBattle::Replace(*prompt_, replaceCursorIndex);
            replaceSkillsWindow->Populate(prompt_->unit);
        });
    } else if (ScreenInput::Back()) {
        // No action means that the new skill is given up: the skills stay as they are and the
        // window closes without the pause.
        AskToClose(GameStrings::Get(Texts, GiveUpQuestion), nullptr);
    }
}

// The question covers their cards.
std::string UIPostBattle::NameSkills(const std::string& question) const {
    // A skill that is not in the database leaves its name blank in the question.
    const auto* old = DatabaseSkills::GetEntry(prompt_->unit->skills[static_cast<size_t>(replaceCursorIndex)]);
    const std::string oldName = old ? Text::Upper(old->GetLocalizedName()) : "";
    return Text::Replace(Text::Replace(question, "[skill_old]", oldName), "[skill_new]",
                         Text::Upper(prompt_->skill->GetLocalizedName()));
}

// Whoever only presses one key after a battle must not lose a skill by it.
void UIPostBattle::AskToClose(const std::string& question, Action agreed) {
    CURRENT_MODE = Confirmation;
    // The new skill is seen in its place before the cards go.
    const double seconds = agreed ? NewCardSeconds : 0;
    const auto agree = [agreed = std::move(agreed)] {
        ScreenInput::HideBackButton(ResultScreens::BackButtonSeconds);
        if (agreed) agreed();
    };
    const auto close = [this, seconds] {
        CURRENT_MODE = Animating;
        Tween::After(*this, seconds, [this] { CloseReplaceSkill([this] { ShowNext(); }); });
    };
    // Refusing returns to the cards with the cursor where it was.
    dialogs_.Warn(question, {.atOnce = agree, .then = close}, {.then = [this] { CURRENT_MODE = ReplaceSkill; }});
}

void UIPostBattle::RefreshReplaceCursor() {
    const Ref<Object>& chosen = replaceSkillSlots[static_cast<size_t>(replaceCursorIndex)];
    replaceSkillCursor->Rect().SetPosition(chosen->Rect().Position() + CursorPlace);
    if (!sprite_skillSlotRegular || !sprite_skillSlotHighlighted) return;
    for (const Ref<Object>& frame : replaceSkillSlots) {
        Image* image = frame->Get<Image>();
        if (image != nullptr) image->SetSprite(frame == chosen ? sprite_skillSlotHighlighted : sprite_skillSlotRegular);
    }
}

// The window folds first and the new skill after it, a quarter of a second each, and then `closed`
// runs.
void UIPostBattle::CloseReplaceSkill(Action closed) {
    ResultScreens::FoldAway(replaceSkillsWindow->Owner(), ShrinkSeconds).Call([this, closed = std::move(closed)] {
        Sequence closing = ResultScreens::FoldAway(*promptNewSkill, ShrinkSeconds);
        if (closed) closing.Call(closed);
    });
}
