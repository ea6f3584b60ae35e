/*
 * Opens dialogs over a screen and turns the player's choice into callbacks. A reply's atOnce runs
 * when the closing has been started; when the dialog is gone, Follow runs leadsTo or, without one,
 * then. The three references tell whether something is open, and are emptied before a follow-up
 * runs, so that it can open the next dialog. Darkness passes between dialogs through shade_: it is
 * set just before the follow-up and taken by the dialog that opens during that call.
 */
#include "game/ui/parts/ScreenDialogs.h"

#include <utility>

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr int32_t LongestName = 14;

void Call(const ScreenDialogs::Action& action) {
    if (action) action();
}

// For a dialog that can't be shown, so that the screen goes on.
void AnswerUnasked(const ScreenDialogs::Reply& reply) {
    // No dialog has to close here, so the callbacks run one after the other, within the call that
    // wanted to open it.
    Call(reply.atOnce);
    Call(reply.then);
    Call(reply.leadsTo);
}

}  // namespace

bool ScreenDialogs::IsOpen() const {
    return confirmation_ || prompt_ || contextMenu_;
}

bool ScreenDialogs::UpdateControl() {
    if (!IsOpen()) return false;
    if (confirmation_) confirmation_->UpdateControl();
    if (prompt_) prompt_->UpdateControl();
    if (contextMenu_) contextMenu_->UpdateControl();
    // True even if the dialog was answered just now, so the same press doesn't reach the screen as
    // well.
    return true;
}

// --- Notices and questions

void ScreenDialogs::Tell(std::string_view message, Reply ok) {
    if (!SpawnConfirmation()) return AnswerUnasked(ok);
    UIConfirmation::Answer answer = AnswerOf(std::move(ok), GameStrings::GenericOK());
    confirmation_->ShowOK(message, answer.text, std::move(answer.action));
}

void ScreenDialogs::Ask(std::string_view message, Reply yes, Reply no, Choice first) {
    // A question that can't be shown counts as a no.
    if (!SpawnConfirmation()) return AnswerUnasked(no);
    confirmation_->ShowChoices(message, AnswerOf(std::move(yes), GameStrings::GenericYES()),
                               AnswerOf(std::move(no), GameStrings::GenericNO()), first);
}

void ScreenDialogs::Warn(std::string_view message, Reply yes, Reply no, Choice first) {
    if (!SpawnConfirmation()) return AnswerUnasked(no);
    confirmation_->ShowWarning(message, AnswerOf(std::move(yes), GameStrings::GenericYES()),
                               AnswerOf(std::move(no), GameStrings::GenericNO()), first);
}

bool ScreenDialogs::SpawnConfirmation() {
    // Taken before spawning, so that the darkness is used up even if no dialog can be made.
    const float shade = TakeShade();
    confirmation_ = UIPrefabLoader::Spawn<UIConfirmation>(prefab, &screen_.Owner());
    if (!confirmation_) return false;
    if (sortingOrder) confirmation_->SetSortingOrder(*sortingOrder);
    if (stepAside) stepAside(confirmation_->canvasContent->Owner(), *confirmation_->background);
    confirmation_->BeginShaded(shade);
    return true;
}

void ScreenDialogs::Dismiss(float seconds) {
    // Emptied first: the screen has its input back while the dialog still fades. Without a
    // callback, no reply follows.
    if (confirmation_) std::exchange(confirmation_, nullptr)->Close(nullptr, seconds);
}

UIConfirmation::Answer ScreenDialogs::AnswerOf(Reply reply, std::string usualText) {
    // Holds its own reference to the dialog, since confirmation_ may be empty or name another one
    // by the time this one has closed.
    const auto answer = [this, dialog = confirmation_, reply] {
        const auto closed = [this, dialog, reply] {
            // Only if it is still this one; a newer dialog must stay registered. It comes before
            // Follow, whose callback may set confirmation_ again.
            if (confirmation_ == dialog) confirmation_ = nullptr;
            Follow(reply, UIConfirmation::ShadeAlpha);
        };
        dialog->Close(closed, secondsToClose,
                      reply.leadsTo ? UIConfirmation::Shade::Stays : UIConfirmation::Shade::Leaves);
        Call(reply.atOnce);
    };
    return {reply.text.empty() ? std::move(usualText) : std::move(reply.text), answer};
}

// Once the dialog is gone.
void ScreenDialogs::Follow(const Reply& reply, float shade) {
    if (!reply.leadsTo) return Call(reply.then);
    shade_ = shade;
    reply.leadsTo();
    // Whatever leadsTo didn't take is dropped, or a later, unrelated dialog would begin dark.
    shade_ = 0;
}

// --- What is typed

void ScreenDialogs::AskText(const UITextInput::Question& question, Answered answered, float secondsToShow,
                            float secondsToHide) {
    const float shade = TakeShade();
    prompt_ = UIPrefabLoader::Spawn<UITextInput>("ui-text-input", &screen_.Owner());
    // Treated as if the player had given up, with the default text as what was typed.
    if (!prompt_) return AnswerUnasked(answered(false, question.defaultText));
    if (sortingOrder) prompt_->SetSortingOrder(*sortingOrder);
    if (stepAside) stepAside(prompt_->Owner(), *prompt_->background);
    const auto close = [this, answered = std::move(answered), secondsToHide](bool isGiven, const std::string& typed) {
        // Asked before hiding, because the reply decides whether the shade stays for what comes
        // next.
        const Reply reply = answered(isGiven, typed);
        const auto hidden = [this, reply] {
            std::exchange(prompt_, nullptr)->Owner().Destroy();
            Follow(reply, UITextInput::ShadeAlpha);
        };
        prompt_->Hide(secondsToHide, hidden, reply.leadsTo ? UITextInput::ShadeAlpha : 0);
        Call(reply.atOnce);
    };
    prompt_->Show(question, close, secondsToShow, shade);
}

std::optional<std::string> ScreenDialogs::AcceptName(std::string_view typed) {
    const std::string_view name = Text::Trim(typed);
    // Counted in UTF-16 units: 14 pass, 15 don't. An emoji that takes two units counts twice, so
    // eight of them make 16 and are refused.
    if (name.empty() || Text::Utf16Length(name) > LongestName) return std::nullopt;
    return std::string(name);
}

void ScreenDialogs::AskName(NameQuestion question) {
    const auto answered = [question](bool isGiven, const std::string& typed) -> Reply {
        // A name that AcceptName turns down ends like a cancelled prompt: `refused` gets the
        // untrimmed text.
        const std::optional<std::string> name = isGiven ? AcceptName(typed) : std::nullopt;
        if (name && question.accepted) question.accepted(*name);
        if (!name && question.refused) question.refused(typed);
        return {.then = question.then};
    };
    AskText({question.title, question.defaultText, LongestName}, answered, question.secondsToShow,
            question.secondsToHide);
}

// --- The context menu

void ScreenDialogs::OfferOptions(std::vector<ContextMenuOption> options, UIContextMenuMobile::Placement placement) {
    contextMenu_ = UIPrefabLoader::Spawn<UIContextMenuMobile>("ui-context-menu-mobile", &screen_.Owner());
    if (!contextMenu_) return;
    for (ContextMenuOption& option : options) {
        option.onTrigger = [this, action = std::move(option.onTrigger)] {
            if (!contextMenu_) return;  // a second finger in the same frame
            // Emptied before the action runs, so that a second trigger finds nothing and the
            // action can open another menu.
            UIContextMenuMobile& menu = *std::exchange(contextMenu_, nullptr);
            // Offered for the length of Close. TakeShade below also clears it, so darkness that
            // nobody took doesn't linger.
            shade_ = menu.ShadeAlpha();
            menu.Close(UIContextMenuMobile::AfterClose::Destroy, action);
            if (TakeShade() == 0) menu.darkOverlay->SetActive(false);  // a dialog has taken it over
        };
    }
    contextMenu_->Show(std::move(options), nullptr, placement, UIContextMenuMobile::BackButton::Fades);
}
