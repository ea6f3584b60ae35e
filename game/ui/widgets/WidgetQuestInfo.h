#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"

// What a quest is about, and what is to be done next.
class WidgetQuestInfo : public Registered<WidgetQuestInfo> {
  public:
    static void Declare(Fields<WidgetQuestInfo>& fields);
    void Populate(int32_t questID);

    Ref<Label> summaryLabel, objectiveLabel;
    Ref<Image> stampDisplay;
};
