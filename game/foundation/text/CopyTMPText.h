#pragma once

#include "engine/text/Label.h"

// Shows another label's text in its own font, if asked to only in languages that do without letters of their own.
class CopyTMPText : public Registered<CopyTMPText> {
  public:
    static void Declare(Fields<CopyTMPText>& fields);

    Ref<Label> target;
    bool OnlyEnableIfLanguageIsStandard = false;

    void Started() override;
    void Update() override;

  private:
    Ref<Label> self_;
    int32_t languageUpdateCode_ = -1;
    bool allowedToCopy_ = true;
};
