#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// For those who check texts: remembers the key of the last message that a script has shown. One stays for the whole
// run; later ones remove themselves.
class DialogueTargetScanner : public Registered<DialogueTargetScanner> {
  public:
    static inline Ref<DialogueTargetScanner> instance;

    static void ReportDialogueTarget(std::string_view target) {
        if (instance) instance->dialogueTarget = target;
    }
    void Created() override {
        if (instance) return Owner().Destroy();
        instance = this;
        Owner().Keep();
    }

    std::string dialogueTarget;
};
