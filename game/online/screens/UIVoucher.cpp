/*
 * Takes a voucher code, sends it to the server and applies what comes back to the active save.
 * Update drives it all: buttons are read only in Idle, and a running request is polled only in
 * WaitingForWebRequest. Failures after sending meet in Fail, which shows a message and returns to
 * Idle through Rest. A success credits waiting purchases too, writes the save, and leaves for the
 * map or the title. Replies given to the dialogs use `leadsTo` where another dialog or scene
 * follows, and `then` where the screen goes on.
 */
#include "game/online/screens/UIVoucher.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/online/core/GuestWords.h"
#include "game/online/core/PurchaseLog.h"
#include "game/save/format/SlotStorage.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

// A text named by its file and line; it is fetched at each use, not when the constants are built.
struct Line {
    const char* file;
    int number;
    std::string Get() const { return GameStrings::Get(file, number); }
};
constexpr const char* Desk = "ui-patch-113/vouchers";
constexpr const char* Troubles = "ui-patch-114/vouchers";
constexpr Line PromptTitle{Desk, 5}, Sending{Desk, 10}, UnknownCode{Desk, 11}, AlreadyUsed{Desk, 12};
constexpr Line Redeemed{Desk, 14}, Refused{Desk, 17};
constexpr Line AtRest{Troubles, 2}, NoCode{Troubles, 7}, Unreachable{Troubles, 10}, NoData{Troubles, 11};
constexpr Line Unreadable{Troubles, 12}, PayloadFailed{Troubles, 13}, NoSave{Troubles, 15}, NoReply{Troubles, 16};

constexpr int32_t DigitsOfCode = 9;
constexpr size_t MostPresents = 5;  // that one can read at once
constexpr float SecondsForReply = 60;
constexpr float CursorBelowButton = 15;
constexpr float WaitingButtonsAlpha = 0.5f;
constexpr Color Selected{1, 0.7f, 0, 1};

std::string TextAbout(VoucherRedemption::Presents lines) {
    // Seven presents become four and a line of dots, while five are all shown. The heading is
    // added afterwards and doesn't count. The list is taken by value, so the caller's stays whole.
    if (lines.size() > MostPresents) {
        lines.resize(MostPresents);
        lines.back() = "...";
    }
    lines.insert(lines.begin(), Redeemed.Get());
    return Text::Join(lines, "\n");
}

}  // namespace

void UIVoucher::Declare(Fields<UIVoucher>& fields) {
    fields("_buttonRedeem", &UIVoucher::_buttonRedeem);
    fields("_buttonBack", &UIVoucher::_buttonBack);
    fields("_cursor", &UIVoucher::_cursor);
    fields("_labelStatus", &UIVoucher::_labelStatus);
    fields("_groupButtons", &UIVoucher::_groupButtons);
}

void UIVoucher::Show(std::shared_ptr<SaveData> activeSave) {
    activeSaveData_ = std::move(activeSave);
    Panel::Appear(Owner(), 0.25);
    _labelStatus->SetText(AtRest.Get());
    Select(_buttonRedeem);
    // Without a save there is nothing to redeem into. The state blocks the buttons, and the only
    // way on is the message that leads to the title, so the later steps can rely on the save.
    if (activeSaveData_) return;
    _currentState = State::ResultPrompt;
    SFX::PlayGenericMenuClose();
    const auto leave = [this] {
        SFX::PlayGenericMenuClose();
        LeaveToTitle();
    };
    dialogs_.Tell(NoSave.Get(), {.atOnce = [this] { Panel::Leave(Owner()); }, .leadsTo = leave});
}

void UIVoucher::Update() {
    const float alpha = _currentState == State::Idle ? 1 : WaitingButtonsAlpha;
    // The exchange notes the new value and starts the dimming only when it has changed, not at
    // each update.
    if (std::exchange(buttonsAlpha_, alpha) != alpha) Panel::Dim(_groupButtons->Owner(), alpha);
    // Dialogs come before the buttons, so the tap that answers one doesn't also press a button.
    if (dialogs_.UpdateControl()) return;
    if (_currentState == State::Idle) return ReadInput();
    if (_currentState == State::WaitingForWebRequest) WaitForReply();
}

// --- The two buttons

void UIVoucher::ReadInput() {
    // A tap moves the cursor as well, so that keys go on from the button last touched. With two
    // buttons, up and down both just switch to the other.
    if (ScreenInput::Tapped(_buttonRedeem)) {
        Select(_buttonRedeem);
        Redeem();
    } else if (ScreenInput::Tapped(_buttonBack)) {
        Select(_buttonBack);
        Back();
    } else if (ManagerInput::BACK_JUST_PRESSED()) {
        Back();
    } else if (ScreenInput::Confirm()) {
        cursorOnRedeem_ ? Redeem() : Back();
    } else if (ScreenInput::Up() || ScreenInput::Down()) {
        SFX::PlayGenericCursorMove();
        Select(cursorOnRedeem_ ? _buttonBack : _buttonRedeem);
    }
}

// Makes no sound, since Show also uses it to set the first selection.
void UIVoucher::Select(const Ref<Object>& button) {
    cursorOnRedeem_ = button == _buttonRedeem;
    _cursor->Rect().SetY(button->Rect().Position().y - CursorBelowButton);
    for (const Ref<Object>& each : {_buttonRedeem, _buttonBack})
        each->Get<Image>()->SetColor(each == button ? Selected : Color{});
}

// --- The code

void UIVoucher::Redeem() {
    SFX::PlayGenericSelect();
    // Leaving Idle dims the buttons and keeps them from being read until Rest.
    _currentState = State::InputtingRedemptionCode;
    const auto answered = [this](bool isGiven, const std::string& typed) -> ScreenDialogs::Reply {
        if (!isGiven) return {.then = [this] { Rest(); }};
        return TakeCode(typed);
    };
    dialogs_.AskText({.title = PromptTitle.Get(), .maximumLength = DigitsOfCode, .isCode = true}, answered, 0.1f);
}

// Checks the typed text before anything is sent and returns what the dialog is to do next, rather
// than doing it. Nothing has been requested yet when this returns.
ScreenDialogs::Reply UIVoucher::TakeCode(const std::string& typed) {
    const auto body = VoucherReply::RequestFor(typed);
    if (!body) {
        const auto refuse = [this] {
            _currentState = State::ResultPrompt;
            dialogs_.Tell(NoCode.Get(), {.then = [this] { Rest(); }});
        };
        return {.leadsTo = refuse};
    }
    if (Configuration::API_URL_VOUCHER_REDEEM_FUNCTION.empty()) {
        Log::Warning("[UIVoucher] No address is set for vouchers");
        return {.leadsTo = [this] { Fail(Unreachable.Get()); }};
    }
    // The body is captured by value because the local one is gone when the dialog calls back.
    return {.then = [this, body] { Send(*body); }};
}

void UIVoucher::Send(const std::string& body) {
    _currentState = State::WaitingForWebRequest;
    // The timer still holds the time of an earlier attempt, which would cut this one short.
    waitingTimer_ = 0;
    _labelStatus->SetText(Sending.Get());
    redemptionWebRequest_ = HttpRequest::Start({.method = "PUT",
                                                .url = Configuration::API_URL_VOUCHER_REDEEM_FUNCTION,
                                                .body = body,
                                                .headers = {{"Content-Type", "application/json"}},
                                                .mostBytes = VoucherReply::MostBytes});
}

// --- The answer

void UIVoucher::WaitForReply() {
    if (redemptionWebRequest_ == nullptr) {
        Log::Error("[UIVoucher] Trying to update a null WebRequest!");
        return Fail(Unreachable.Get());
    }
    waitingTimer_ += Time::Delta();
    // Completion is tested before the time limit, so an answer that is there in the very update
    // that reaches 60 seconds still counts.
    if (!redemptionWebRequest_->IsDone()) {
        if (waitingTimer_ >= SecondsForReply) Fail(NoReply.Get());
        return;
    }
    // Taken out of the member, so no finished request is left behind, while the local keeps the
    // response readable for the lines below.
    const auto request = std::move(redemptionWebRequest_);
    if (request->Error().empty()) return TakeReply(VoucherReply::Read(request->Response()));
    Log::Error("[UIVoucher] {}", request->Error());
    Fail(Unreachable.Get());
}

// Only an accepted code goes on to touch the save; each other kind ends in Fail with its own text,
// and a refusal also shows the server's result number.
void UIVoucher::TakeReply(const VoucherReply& reply) {
    switch (reply.kind) {
        case VoucherReply::Kind::Accepted:
            return Apply(reply.payload);
        case VoucherReply::Kind::AlreadyUsed:
            return Fail(AlreadyUsed.Get());
        case VoucherReply::Kind::UnknownCode:
            return Fail(UnknownCode.Get());
        case VoucherReply::Kind::Refused:
            return Fail(Text::Replace(Refused.Get(), "[reason]", std::to_string(reply.result)));
        case VoucherReply::Kind::Empty:
            return Fail(NoData.Get());
        case VoucherReply::Kind::Unreadable:
            return Fail(Unreadable.Get());
    }
}

// The code is spent. So a game that can't be written goes on, with its present, until it can.
void UIVoucher::Apply(const std::string& payload) {
    _currentState = State::ExecutingPayload;
    auto [result, presents] = VoucherRedemption::Execute(activeSaveData_.get(), payload);
    // On failure the game is not written, and the message names the result.
    if (result != VoucherRedemption::ResultType::Success) {
        Log::Error("[UIVoucher] Failed to apply payload: {}", VoucherRedemption::NameOf(result));
        return Fail(fmt::format("{}\n{}", PayloadFailed.Get(), VoucherRedemption::NameOf(result)));
    }
    SFX::PlayGenericMenuOpen();
    // Must come before the save is written, so that the credited purchases are in it, and before
    // TextAbout, since it adds to the presents.
    ReceiveGoods(presents);
    _currentState = State::SavingData;
    const bool isSaved = SaveData::PerformSaveData(activeSaveData_->slotNumber, *activeSaveData_);
    _currentState = State::ResultPrompt;
    // After a failed write the title would drop the only copy holding the present, so the game
    // goes on to the map. After a successful one the setting decides.
    const bool goesOn = !isSaved || VoucherRedemption::ShouldImmediatelyReloadActiveSaveFile;
    const ScreenDialogs::Reply leave{.atOnce = [this] { Panel::Leave(Owner()); },
                                     .leadsTo = [this, goesOn] { goesOn ? LeaveToMap() : LeaveToTitle(); }};
    if (isSaved) return dialogs_.Tell(TextAbout(presents), leave);
    // Two messages in turn: first the presents, then the failure to save, and only the second
    // leaves the screen.
    dialogs_.Tell(TextAbout(presents),
                  {.leadsTo = [this, leave] { dialogs_.Tell(SlotStorage::TextAboutFailure(), leave); }});
}

// What the premium shop sells reaches the story here and now, in every edition. Nobody sees its boxes open, so those
// who were in them are named.
void UIVoucher::ReceiveGoods(VoucherRedemption::Presents& presents) {
    SaveData& save = *activeSaveData_;
    // Boxes are accepted just for this one call, and the flag is lowered again right after it.
    save.temp_isAcceptingLumoBoxOpeningAnimationEnqueues = true;
    PurchaseLog::CreditPendingPremiumPurchases(activeSaveData_);
    save.temp_isAcceptingLumoBoxOpeningAnimationEnqueues = false;
    // Popping empties the queue, so boxes already named here aren't left to be opened later.
    for (auto& boxes = save.temp_queuedLumoboxOpenings; !boxes.empty(); boxes.pop()) {
        const LumoboxOpening& box = boxes.front();
        presents.push_back(GuestWords::Introduce(box.reward.monster->GetLocalizedName(), box.joinsParty));
    }
}

// Also drops a request that is still running after a timeout; with none, setting null changes
// nothing.
void UIVoucher::Fail(const std::string& text) {
    _currentState = State::ResultPrompt;
    SFX::PlayGenericMenuClose();
    redemptionWebRequest_ = nullptr;
    dialogs_.Tell(text, {.then = [this] { Rest(); }});
}

void UIVoucher::Rest() {
    _currentState = State::Idle;
    _labelStatus->SetText(AtRest.Get());
}

// --- Leaving

void UIVoucher::Back() {
    SFX::PlayGenericBack();
    // Set before the panel starts to leave, so no button is read during its animation.
    _currentState = State::Transitioning;
    Panel::Leave(Owner(), Panel::Briefly, [this] { LeaveToTitle(); });
}

void UIVoucher::LeaveToTitle() {
    _currentState = State::Transitioning;
    // Cleared before loading, so the title starts without a current game.
    SaveData::current = nullptr;
    World::Load("SceneTitle");
}

void UIVoucher::LeaveToMap() {
    _currentState = State::Transitioning;
    // Hands over the very object that was changed, so presents that could not be written are still
    // in play on the map.
    SaveData::current = activeSaveData_;
    World::Load("SceneMap");
}
