/*
 * Shows the scripted steps of a battle. ShowStep says a line at once, or changes the phase first
 * and says it after a delay. Say closes the old box if asked, sets the arrow and opens the next
 * line. From then on UpdateDialogue, meant to run once a frame, counts down the reading time and
 * reports a confirmed line to the manager, which keeps the story moving. Delayed callbacks hold
 * steps by reference, so the steps must outlive them.
 */
#include "game/battle/scene/BattleStory.h"

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/rules/StoryTables.h"
#include "game/battle/scene/Battlefield.h"
#include "game/battle/scene/Fighter.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/battle/scene/TurnPlayer.h"
#include "game/core/Configuration.h"
#include "game/core/Markup.h"
#include "game/data/DatabaseAvatars.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/save/SaveData.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/UIPrefabLoader.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

using Arrow = StoryStep::Arrow;

constexpr double PhaseSeconds = 3.5;
constexpr float SecondsToRead = 1;

// Fills in three spellings of the name: for "anna" they are ANNA, anna and Anna. Each is escaped,
// so that a typed name cannot act as markup in the label.
std::string WithPlayerName(std::string_view text) {
    const std::string name = SaveData::current ? SaveData::current->playerName : "";
    const std::string lower = Text::Lower(name);
    const auto isContinuation = [](char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; };
    // Finds where the first letter ends in UTF-8, where bytes of the form 10xxxxxx continue a
    // character. In "éva" the first letter takes two bytes, so this stops at 2; cutting at 1 would
    // split it.
    size_t first = std::min<size_t>(1, lower.size());
    while (first < lower.size() && isContinuation(lower[first])) ++first;
    // True for an empty name as well, with both at 0. A name of one letter stays in lower case
    // even for [Playername].
    const bool isOneLetter = first == lower.size();
    const std::string capitalized = isOneLetter ? lower : Text::Upper(lower.substr(0, first)) + lower.substr(first);
    std::string filled = Text::Replace(text, "[PLAYERNAME]", Markup::Escape(Text::Upper(name)));
    filled = Text::Replace(filled, "[playername]", Markup::Escape(lower));
    return Text::Replace(filled, "[Playername]", Markup::Escape(capitalized));
}

Vec2 PlaceOf(const StoryStep::Line& line) {
    Vec2 place = line.position == 1 ? Vec2{0, 210} : line.position == 2 ? Vec2{-350, 210} : Vec2{-350, 900};
    // A negative override means none, and each axis counts alone: position 1 with overrides 100
    // and -1 gives (100, 210). A line without overrides returns here, so the place from the
    // phone's profile can replace only an overridden one.
    if (line.overrideX < 0 && line.overrideY < 0) return place;
    if (line.overrideX >= 0) place.x = static_cast<float>(line.overrideX);
    if (line.overrideY >= 0) place.y = static_cast<float>(line.overrideY);
    const ServiceMobile::ResolutionProfile* profile = ServiceMobile::PhoneProfile();
    const Vec2 onPhone = profile ? profile->tutorialCaptureLumotrapExplanationWindowPositionOverride : Vec2{};
    return onPhone != Vec2{} ? onPhone : place;
}

// Profiles count from the lower edge of the shape that they were made for. What stands in the middle of a higher screen
// stands higher, too.
Vec2 RiseOfMiddle(const ServiceMobile::ResolutionProfile& profile, float height) {
    constexpr double Width = 1920, LeastHeight = 1080;
    // The shape's height at a width of 1920, but at least 1080. A profile of 2048 by 1536 gives
    // 1440, so on a height of 1500 the middle rises by 30.
    const double madeFor = std::max(LeastHeight, Width * profile.baseHeight / profile.baseWidth);
    return {0, (height - static_cast<float>(madeFor)) / 2};
}

enum class PointsAt : uint8_t { RightCorner, Middle };

// How far notches and round corners push away what an arrow points at.
Vec2 ShiftInto(const Object& safeArea, PointsAt target) {
    // With a lower offset of (100, 0) and an upper one of (0, 0), the middle moves by (50, 0),
    // halfway, while the lower right corner stays.
    const Vec2 lower = safeArea.Rect().OffsetMin(), upper = safeArea.Rect().OffsetMax();
    return target == PointsAt::Middle ? (lower + upper) / 2 : Vec2{upper.x, lower.y};
}

void PlaceOnPhones(TwitchingArrow& arrow, std::string_view entry, PointsAt target, const Object& safeArea) {
    const ServiceMobile::ResolutionProfile* profile = ServiceMobile::PhoneProfile();
    if (profile == nullptr) return;
    const auto found = profile->tutorialCaptureArrows.find(entry);
    if (found == profile->tutorialCaptureArrows.end()) return;
    // The running sequence is stopped before the arrow moves, and Reset comes last, when the new
    // position is in place.
    arrow.KillSequence();
    const float height = arrow.Owner().Parent()->Rect().Size().y;
    const Vec2 rise = target == PointsAt::Middle ? RiseOfMiddle(*profile, height) : Vec2{};
    arrow.Rect().SetPosition(found->second + rise + ShiftInto(safeArea, target));
    arrow.Reset();
}

// A touch counts when the finger is lifted, not when it lands.
bool IsConfirmed() {
    return ManagerInput::ACTION_JUST_PRESSED() || ManagerInput::BACK_JUST_PRESSED() ||
           std::ranges::any_of(Input::Touches(), &Touch::ended);
}

}  // namespace

void BattleStory::Declare(Fields<BattleStory>& fields) {
    fields("dialogueContainer", &BattleStory::dialogueContainer);
    fields("window", &BattleStory::window);
    fields("moreMark", &BattleStory::moreMark);
    fields("label", &BattleStory::label);
    fields("miniPortraitDisplay", &BattleStory::miniPortraitDisplay);
    fields("skillArrow", &BattleStory::skillArrow);
    fields("captureArrow", &BattleStory::captureArrow);
    fields("trapArrow", &BattleStory::trapArrow);
    fields("safeArea", &BattleStory::safeArea);
}

// ---- Steps

double BattleStory::ShowStep(const BattleEvent& event) {
    const StoryStep& step = *event.step;
    if (step.phase.background.empty()) {
        Say(step);
        return 0;
    }
    ChangePhase(event);
    // The same number is the delay and the answer, so whoever waits that long goes on when the
    // line appears.
    Tween::After(*this, PhaseSeconds, [this, &step] { Say(step); });
    return PhaseSeconds;
}

void BattleStory::Say(const StoryStep& step) {
    // Closing comes first, so that one step can end a line and open another. A step whose line has
    // number 0 stops after the arrow and leaves an open box alone.
    if (step.closesLine) CloseDialogue();
    ShowArrow(step.arrow);
    if (step.line.number == 0) return;
    std::string text = StoryTables::TextOf(step);
    // Zurov opens with the name exactly as the player wrote it.
    const bool isOpening =
        step.moment == StoryMoment::TurnBegins && Rules().GetState().infoScene.is_zurov_final_showdown;
    // Has to happen before ShowDialogue, which would otherwise fill in the name with its capitals
    // changed.
    if (isOpening && SaveData::current) text = Text::Replace(text, "[Playername]", SaveData::current->GetPlayerName());
    ShowDialogue(text, step.line);
}

void BattleStory::ChangePhase(const BattleEvent& event) {
    const StoryStep::Phase& phase = event.step->phase;
    SetStatus(BattleUIStatus::TRANSITIONING);
    Manager().SetComment("");
    // The flash covers the field while workers read the new backdrop.
    Manager().battlefield->PerformFlash({.hold = 1.5, .out = 1.5});
    // 0.75 seconds lie well within the 1.5 that the flash holds, so the swap of the backdrop stays
    // hidden. The phase is held by reference until then.
    Tween::After(*this, 0.75, [this, &phase] {
        Manager().battlefield->LoadBackground(phase.background, BattleBackground::Previous::Cleared);
        Configuration::UnloadUnusedAssetsIfPossible(false);
    });
    if (!phase.restoresTheFirst) return;
    Manager().playerFighter->SummonLumoran(*event.BoxOf(BattleSide::Player), Fighter::Entrance::AtOnce);
    Manager().playerFighter->ToggleMonsterSkeleton();
}

void BattleStory::ShowElement(const DatabaseElements::Entry& element) {
    // Made at first need and then reused. If it cannot be made, the flash still comes and the next
    // change of element tries again.
    if (!zurovElementIndicator_) {
        zurovElementIndicator_ =
            UIPrefabLoader::Spawn<UIZurovElementIndicator>("ui-indicator-zurov-element", safeArea.Get());
    }
    Manager().battlefield->PerformFlash({.hold = 0.1, .out = 0.1});
    if (zurovElementIndicator_) zurovElementIndicator_->SetupElement(&element);
}

void BattleStory::HideElement() {
    if (zurovElementIndicator_) Panel::Show(zurovElementIndicator_->Owner(), false);
}

// What the lesson points at becomes possible.
void BattleStory::ShowArrow(Arrow arrow) {
    // AsBefore leaves the arrows alone. With other values at most one is shown and the rest are
    // hidden.
    if (arrow == Arrow::AsBefore) return;
    Panel::Show(skillArrow->Owner(), arrow == Arrow::Skill);
    Panel::Show(captureArrow->Owner(), arrow == Arrow::Capture);
    Panel::Show(trapArrow->Owner(), arrow == Arrow::Trap);
    if (arrow == Arrow::Skill) PlaceOnPhones(*skillArrow, "skill", PointsAt::RightCorner, *safeArea);
    if (arrow == Arrow::Capture) Manager().menus->actions->Show();
    if (arrow != Arrow::Trap) return;
    PlaceOnPhones(*trapArrow, "traps", PointsAt::Middle, *safeArea);
    Manager().menus->ViewCapture->Allowselection();
}

// ---- The dialogue box

void BattleStory::ShowDialogue(std::string_view text, const StoryStep::Line& line) {
    // An animation still running would go on scaling the window against the new one.
    dialogueSequence_.Kill();
    window->Rect().SetPosition(PlaceOf(line));
    // A continuation starts at full size and dips to 0.9; a new line grows from 0 to 1.1. Both
    // settle at 1.
    window->Rect().SetScale(line.isContinuation ? 1 : 0);
    Panel::Show(*dialogueContainer, true);
    moreMark->SetActive(false);
    label->SetText(WithPlayerName(text));
    ShowPortrait(line.portrait);
    const Tween first = line.isContinuation ? Tween::Scale(*window, 0.9f, 0.1) : Tween::Scale(*window, 1.1f, 0.2);
    dialogueSequence_ = Sequence(*this).Append(first).Append(Tween::Scale(*window, 1, 0.1));
    // Confirming is blocked for this first second, so the press that ended the line before cannot
    // end this one too.
    dialogueSafeTimer_ = SecondsToRead;
    SFX::PlayGenericCursorMove();
}

void BattleStory::ShowPortrait(std::string_view name) {
    const SaveData* game = SaveData::current.get();
    std::string file(name);
    // For a girl "hero-circle" becomes "heroine-circle". The test below looks at the name as it
    // was passed, so her chosen face is added as well.
    if (game != nullptr && !game->IsPlayerMale()) file = Text::Replace(name, "hero", "heroine");
    // The hero speaks with the face that has been chosen for him.
    if (name == StoryTables::Hero && game != nullptr && DatabaseAvatars::GetEntry(game->playerBody) != nullptr)
        file += "-" + Text::LowerAscii(game->playerBody);
    // An empty name shows no picture.
    IconDisplay::Show(*miniPortraitDisplay, file.empty() ? nullptr : Cache::GetMini(file),
                      miniPortraitDisplay->Rect().Size().x);
}

void BattleStory::CloseDialogue() {
    dialogueSequence_.Kill();
    Panel::Show(*dialogueContainer, false);
}

bool BattleStory::IsLineWaiting() const {
    // The box can be open while events are still playing. The line waits only when these are done
    // and the rules ask for it.
    return IsDialogueShown() && !Manager().turns->IsPlaying() && Rules().WaitingFor() == Battle::Waiting::Line;
}

bool BattleStory::UpdateDialogue() {
    if (!IsDialogueShown()) return false;
    dialogueSafeTimer_ -= Time::Delta();
    const bool isReady = dialogueSafeTimer_ <= 0 && IsLineWaiting();
    moreMark->SetActive(isReady);
    // A press that comes too early is dropped, not kept for later.
    if (!isReady || !IsConfirmed()) return false;
    // The box is not closed here: a step with closesLine does that, or the next line takes it
    // over.
    Manager().ReportMoment(StoryMoment::LineConfirmed);
    return true;
}
