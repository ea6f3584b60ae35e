#pragma once

#include <string>

#include "engine/text/Label.h"
#include "game/core/GameStrings.h"

// Gives its object's label a line of a string file once. Labels that shall follow the language have a LocalizedLabel.
class LabelLocalizer : public Registered<LabelLocalizer> {
  public:
    static void Declare(Fields<LabelLocalizer>& fields) {
        fields("fileReference", &LabelLocalizer::fileReference);
        fields("lineNumber", &LabelLocalizer::lineNumber);
    }
    std::string fileReference;
    int32_t lineNumber = 0;

    void Created() override {
        Label* label = Owner().Get<Label>();
        const std::string text = GameStrings::Get(fileReference, lineNumber);
        if (label != nullptr && !text.empty()) label->SetText(text);
    }
};
