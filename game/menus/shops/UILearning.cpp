/*
 * Teaches a creature a skill for coins in four steps: party, cards, tree, question. currentState
 * decides which handler UpdateControl calls, and during TRANSITIONING it calls none, so input
 * cannot cut into a slide. PickMember fixes currentUnit, PickCard fixes currentSkillIndex, and
 * AskForLesson joins both with the chosen row and lets SkillMaster judge. After a lesson
 * BrowseCards leads back to the cards, so another lesson can follow without picking the creature
 * again.
 */
#include "game/menus/shops/UILearning.h"

#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/CountedText.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/team/PartyCare.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/parts/Upcoming.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

constexpr const char* LessonTexts = "ui-patch-4/relearn-skills";
// Line numbers within LessonTexts. A name without a number counts on from the one before, so
// TooYoung is 12 and ChooseFreeCardTitle is 35; a name put in between would shift those after it.
enum LessonLine {
    LessonTitle = 3,
    Known = 11,
    TooYoung,
    Question = 15,
    Learnt = 17,
    TooExpensive,
    HintConfirm = 23,
    HintBack = 26,
    ChooseCardTitle = 30,
    ChooseLessonTitle,
    QuestionWithLoss,
    FreeQuestion,
    FreeQuestionWithLoss,
    ChooseFreeCardTitle
};

constexpr int LearningVisorOrder = 20;
constexpr float WaitingListAlpha = 0.5f, WaitingCardsAlpha = 0.65f;

// Nothing has to be forgotten while a card is free.
int CardTitleFor(const Unit& unit) {
    return unit.skills.size() < Unit::MostSkills ? ChooseFreeCardTitle : ChooseCardTitle;
}

}  // namespace

void UILearning::Declare(Fields<UILearning>& fields) {
    fields("background", &UILearning::background);
    fields("ui_team", &UILearning::ui_team);
    fields("ui_skills", &UILearning::ui_skills);
    fields("ui_item_list_rt", &UILearning::ui_item_list_rt);
    fields("ui_coins_rt", &UILearning::ui_coins_rt);
    fields("osa_learning", &UILearning::osa_learning);
    fields("osa_group", &UILearning::osa_group);
    fields("labelCoins", &UILearning::labelCoins);
    fields("state_showing", &UILearning::state_showing);
    fields("state_hiding", &UILearning::state_hiding);
}

void UILearning::Open(const std::string&) {
    // Set before anything slides and lifted by the last CallAt at 1 second. The team starts at 0.4
    // and takes 0.5, so it has arrived by 0.9.
    currentState = State::TRANSITIONING;
    visor = UIVisor::Open(Owner(), LearningVisorOrder, "learning", LessonTexts, LessonTitle);
    if (visor) visor->SetBottomBlocks({{"A", {LessonTexts, HintConfirm}}, {"B", {LessonTexts, HintBack}}});
    // The tree follows the party cursor, so the list belongs to the member under it even before
    // one is picked.
    ui_team->action_slotChanged = [this] { RefreshTreeWindow(); };
    Upcoming::PartyCards(upcoming_);
    ui_skills->learningMenu = true;
    state_hiding->RestoreAllTargets();
    background->SetColor({0, 0, 0, 0});
    RefreshCoins();
    PoseChange(*this)
        .StateMove(*state_showing, {ui_team}, 0.5, 0.4)
        .Insert(0, Tween::Fade(*background, 0.6f, 0.8))
        .Insert(0.4, Tween::Move(*ui_coins_rt, CoinsPlace(), 0.5))
        .CallAt(0.3, [this] { ui_team->Refresh(SaveData::current->party, 0); })  // just before it comes in
        .CallAt(1, [this] { currentState = State::BROWSING_PARTY; });
    ScreenInput::ShowBackButton(0.3f);
    SFX::PlayGenericMenuOpen();
}

void UILearning::SetTitle(int line) {
    if (visor) visor->SetHeader("learning", LessonTexts, line);
}

void UILearning::UpdateControl() {
    if (currentState == State::BROWSING_PARTY) return UpdateParty();
    if (currentState == State::BROWSING_SKILLS) return UpdateCards();
    if (currentState == State::BROWSING_TREE) return UpdateTree();
    if (currentState == State::CONFIRMATION) confirmation.UpdateControl();
}

// Close waits until 0.7, after the half-second slides and the fade have ended. TRANSITIONING is
// never lifted here, so no further input is handled on the way out.
void UILearning::Hide() {
    currentState = State::TRANSITIONING;
    if (visor) visor->Hide();
    PoseChange(*this)
        .SlideAway({-1, 0}, {ui_team}, 0.5)
        .SlideAway({1, 0}, {ui_coins_rt}, 0.5)
        .Insert(0, Tween::Fade(*background, 0, 0.5))
        .CallAt(0.7, [this] { Close(); });
    SFX::PlayGenericMenuClose();
    ScreenInput::HideBackButton();
}

// --- What is shown

Vec2 UILearning::CoinsPlace() const {
    // A phone profile brings its own place for the coins box; without one the place stored in
    // state_showing is used.
    const auto* profile = ServiceMobile::PhoneProfile();
    return profile != nullptr ? profile->learningCoinsBoxPosition : state_showing->GetAnchoredPosition(*ui_coins_rt);
}

void UILearning::RefreshCoins() {
    labelCoins->SetText(std::to_string(SaveData::current->wallet.coins));
}

UnitPtr UILearning::MemberUnderCursor() const {
    return PartyCare::MemberAt(ui_team->GetCursorIndex());
}

void UILearning::RefreshTreeWindow() {
    const UnitPtr member = MemberUnderCursor();
    // An empty slot leaves the previous rows and the browse index as they were.
    if (member == nullptr) return;
    currentBrowseIndex = 0;
    std::vector<OSA_ItemModel_UILearning> rows;
    // Lessons above the member's level are listed too, with the last value false: at level 12 a
    // lesson for level 15 gives false, at level 15 it gives true. The refusal itself comes later,
    // from Check.
    for (const SkillMaster::Lesson& lesson : SkillMaster(*SaveData::current).LessonsFor(*member))
        rows.push_back({lesson.skill, false, lesson.level, lesson.price, member->level >= lesson.level});
    osa_learning->SetItems(std::move(rows));
    osa_learning->List().JumpTo(0);
}

void UILearning::RefreshBrowseCursor() {
    // Reads currentState, so callers must set the new state first: PickCard gets a marked row this
    // way, and BrowseCards gets none.
    if (currentState != State::BROWSING_TREE) return osa_learning->SelectNone();
    // Select returns the index that is kept, so callers may pass a stepped index without checking
    // it against the ends of the list.
    currentBrowseIndex = osa_learning->Select(currentBrowseIndex);
    osa_learning->ScrollTo(currentBrowseIndex);
}

// --- Who learns, and on which card

void UILearning::UpdateParty() {
    // A tap moves the cursor and picks in the same frame; a confirm press picks the slot where the
    // cursor already is.
    const int32_t tapped = ui_team->CheckMobileTappedSlot();
    if (tapped >= 0) ui_team->SetCursorIndex(tapped);
    if (tapped >= 0 || ScreenInput::Confirm()) return PickMember();
    if (ScreenInput::Back()) return Hide();
    ui_team->UpdateControl();
}

void UILearning::PickMember() {
    ScreenInput::ShowBackButton(0.15f);
    currentUnit = MemberUnderCursor();
    // With no member in the slot the state stays BROWSING_PARTY, and the player goes on choosing.
    if (currentUnit == nullptr) return;
    currentState = State::TRANSITIONING;
    SetTitle(CardTitleFor(*currentUnit));
    Panel::Leave(ui_team->Owner());
    Panel::Appear(ui_skills->Owner());
    // Both pieces have to stand at their hidden places before StateMove below brings them in.
    PoseChange::Put(*state_hiding, {ui_skills, ui_item_list_rt});
    // Also sets the browse index back to 0, so a new pick starts at the top of the tree.
    RefreshTreeWindow();
    Panel::Dim(osa_group->Owner(), WaitingListAlpha);
    currentSkillIndex = 0;
    ui_skills->Populate(currentUnit);
    OfferCards();
    PoseChange(*this).StateMove(*state_showing, {ui_skills, ui_item_list_rt}, 0.35).CallAt(0.45, [this] {
        currentState = State::BROWSING_SKILLS;
    });
    SFX::PlayGenericSelect();
}

void UILearning::OfferCards() {
    ui_skills->ResetCanvasGroups();
    // Picking a card arrives through this callback and not through UpdateCards, which merely
    // passes control to ui_skills. The cursor starts on currentSkillIndex, so coming back from the
    // tree finds the same card.
    ui_skills->AllowSwapping([this] { PickCard(); }, currentSkillIndex);
}

// Reached by going back from the tree and after a finished lesson. The title is worked out again
// because the lesson may have filled the last free card.
void UILearning::BrowseCards() {
    currentState = State::BROWSING_SKILLS;
    SetTitle(CardTitleFor(*currentUnit));
    Panel::Dim(ui_skills->Owner(), 1);
    Panel::Dim(osa_group->Owner(), WaitingListAlpha);
    RefreshBrowseCursor();
    OfferCards();
}

void UILearning::UpdateCards() {
    if (!ScreenInput::Back()) return ui_skills->UpdateControl();
    currentState = State::BROWSING_PARTY;
    SetTitle(LessonTitle);
    Panel::Appear(ui_team->Owner());
    Panel::Leave(ui_skills->Owner());
    // The tree is hidden entirely, not just dimmed, while the party is shown; PickMember raises it
    // to WaitingListAlpha again.
    Panel::Dim(osa_group->Owner(), 0);
    SFX::PlayGenericBack();
    ScreenInput::ShowBackButton(0.3f);
}

void UILearning::PickCard() {
    currentState = State::BROWSING_TREE;
    SetTitle(ChooseLessonTitle);
    currentSkillIndex = ui_skills->GetCursorIndex();
    // The frame tells which one it is. Its words have to be compared with the new skill's.
    ui_skills->ResetCanvasGroups();
    Panel::Dim(ui_skills->Owner(), WaitingCardsAlpha);
    Panel::Dim(osa_group->Owner(), 1);
    RefreshBrowseCursor();
}

// --- The tree

void UILearning::UpdateTree() {
    const int tapped = ScreenInput::TappedRow(*osa_learning, &OSA_ViewHolder_UILearning::info);
    if (tapped >= 0) {
        currentBrowseIndex = tapped;
        RefreshBrowseCursor();
    }
    // A step goes before back and confirm, so one frame never both moves by a step and asks for a
    // lesson. The last branch checks for rows because AskForLesson indexes Data directly.
    if (const int step = ScreenInput::ListStep(); step != 0) {
        currentBrowseIndex += step;
        RefreshBrowseCursor();
        SFX::PlayGenericCursorMove();
    } else if (ScreenInput::Back()) {
        BrowseCards();
        SFX::PlayGenericBack();
    } else if ((tapped >= 0 || ScreenInput::Confirm()) && !osa_learning->Data.empty()) {
        AskForLesson();
    }
}

void UILearning::AskForLesson() {
    using Verdict = SkillMaster::Verdict;
    // The row is copied into a Lesson of its own, which the replies below capture by value: they
    // run after this method has returned.
    const OSA_ItemModel_UILearning& row = osa_learning->Data[static_cast<size_t>(currentBrowseIndex)];
    const SkillMaster::Lesson lesson{row.entry, row.level, row.price};
    const Verdict verdict = SkillMaster(*SaveData::current).Check(*currentUnit, lesson);
    // The one verdict without a message: the state is still BROWSING_TREE, so the player simply
    // stays in the list.
    if (verdict == Verdict::NotTaught) return;
    if (verdict == Verdict::AlreadyKnown) return Refuse(Known, lesson);
    if (verdict == Verdict::LevelTooLow) return Refuse(TooYoung, lesson);
    if (verdict == Verdict::TooFewCoins) return Refuse(TooExpensive, lesson);

    currentState = State::CONFIRMATION;
    SFX::PlayGenericSelect();
    // Its words are put together when it is called, not here, and closing the message leads back
    // to the cards.
    const auto tellOfIt = [this, lesson] {
        confirmation.Tell(Words(Learnt, lesson), {.then = [this] { BrowseCards(); }});
    };
    const ScreenDialogs::Reply learn{.atOnce = [this, lesson] { Learn(lesson); }, .leadsTo = tellOfIt};
    const ScreenDialogs::Reply goOn{.then = [this] { currentState = State::BROWSING_TREE; }};
    // The card index may lie past the known skills. With three skills, index 1 is a taken card and
    // gives a warning about the loss, while index 3 is free and gives a plain question.
    const bool isCardTaken = currentSkillIndex < std::ssize(currentUnit->skills);
    const bool isFree = lesson.price == 0;
    if (isCardTaken)
        return confirmation.Warn(Words(isFree ? FreeQuestionWithLoss : QuestionWithLoss, lesson), learn, goOn);
    confirmation.Ask(Words(isFree ? FreeQuestion : Question, lesson), learn, goOn, ScreenDialogs::Choice::No);
}

void UILearning::Refuse(int line, const SkillMaster::Lesson& lesson) {
    // The state must be CONFIRMATION for UpdateControl to reach the dialog. Afterwards the tree is
    // active again with its cursor unmoved.
    currentState = State::CONFIRMATION;
    confirmation.Tell(Words(line, lesson), {.then = [this] { currentState = State::BROWSING_TREE; }});
    SFX::PlayGenericBack();
}

void UILearning::Learn(const SkillMaster::Lesson& lesson) {
    const size_t known = currentUnit->skills.size();
    const int32_t place = SkillMaster(*SaveData::current).Teach(*currentUnit, lesson, currentSkillIndex);
    if (currentUnit->skills.size() > known) currentSkillIndex = currentBrowseIndex = place;
    // Cards and coins are drawn again from the unit and the save, which hold the result once Teach
    // has run.
    ui_skills->Populate(currentUnit);
    RefreshCoins();
    SFX::Play("chest-open");
}

std::string UILearning::Words(int line, const SkillMaster::Lesson& lesson) const {
    std::string text = GameStrings::Get(LessonTexts, line);
    text = Text::Replace(text, "[skill_new]", Text::Upper(lesson.skill->GetLocalizedName()));
    text = CountedText::Fill(text, "[price]", lesson.price);
    // Uses the same test as isCardTaken in AskForLesson, so a text that names the old skill is
    // chosen just when there is one. An ID without a database entry leaves [skill_old] in the
    // text.
    if (currentSkillIndex < std::ssize(currentUnit->skills)) {
        const auto* old = DatabaseSkills::GetEntry(currentUnit->skills[static_cast<size_t>(currentSkillIndex)]);
        if (old != nullptr) text = Text::Replace(text, "[skill_old]", Text::Upper(old->GetLocalizedName()));
    }
    return Text::Replace(text, "[nickname]", Text::Upper(currentUnit->GetNickname()));
}
