#pragma once

#include <memory>

#include "engine/scene/Component.h"

class SaveData;

// The desk at which codes are exchanged for presents, as the settings open it. The template "ui-voucher" brings the
// screen itself; without it nobody is sent there.
class VoucherScreen : public Component {
  public:
    virtual void Show(std::shared_ptr<SaveData> activeSave) = 0;
};
