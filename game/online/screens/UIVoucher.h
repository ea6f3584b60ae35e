#pragma once

#include <memory>
#include <string>

#include "engine/net/HttpRequest.h"
#include "game/frontend/settings/VoucherScreen.h"
#include "game/online/core/VoucherRedemption.h"
#include "game/online/core/VoucherReply.h"
#include "game/ui/parts/ScreenDialogs.h"

// The desk at which a code is typed, sent to the voucher service, and exchanged for what that answers. It stands in a
// scene of its own, and leaves to the title or, when the voucher says so, back into the game.
class UIVoucher : public Registered<UIVoucher, VoucherScreen> {
  public:
    static void Declare(Fields<UIVoucher>& fields);

    void Show(std::shared_ptr<SaveData> activeSave) override;
    void Update() override;

    enum class State {
        Idle,
        InputtingRedemptionCode,
        ResultPrompt,
        WaitingForWebRequest,
        ExecutingPayload,
        SavingData,
        Transitioning
    };
    State _currentState = State::Idle;

    Ref<Object> _buttonRedeem, _buttonBack, _cursor;
    Ref<Label> _labelStatus;
    Ref<Group> _groupButtons;

  private:
    void ReadInput();
    void Select(const Ref<Object>& button);
    void Redeem();
    ScreenDialogs::Reply TakeCode(const std::string& typed);
    void Send(const std::string& body);
    void Rest();
    void WaitForReply();
    void TakeReply(const VoucherReply& reply);
    void Apply(const std::string& payload);
    void ReceiveGoods(VoucherRedemption::Presents& presents);
    void Fail(const std::string& text);
    void Back();
    void LeaveToTitle();
    void LeaveToMap();

    ScreenDialogs dialogs_{*this};
    std::shared_ptr<SaveData> activeSaveData_;
    std::unique_ptr<HttpRequest> redemptionWebRequest_;
    bool cursorOnRedeem_ = true;
    float buttonsAlpha_ = 1;
    float waitingTimer_ = 0;
};
