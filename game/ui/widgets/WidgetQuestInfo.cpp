/*
 * Writes a quest's summary and the objective that the current save has reached into two labels.
 */
#include "game/ui/widgets/WidgetQuestInfo.h"

#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseQuests.h"

void WidgetQuestInfo::Declare(Fields<WidgetQuestInfo>& fields) {
    fields("summaryLabel", &WidgetQuestInfo::summaryLabel);
    fields("objectiveLabel", &WidgetQuestInfo::objectiveLabel);
    fields("stampDisplay", &WidgetQuestInfo::stampDisplay).Optional();
}

void WidgetQuestInfo::Populate(int32_t questID) {
    const DatabaseQuests::Entry* quest = DatabaseQuests::GetEntry(questID);
    // An unknown ID leaves both labels as they were.
    if (quest == nullptr) return;
    summaryLabel->SetText(quest->GetLocalizedSummary());
    // Without a save there is no objective, so the placeholder text is shown.
    const auto* objective = SaveData::current ? quest->GetCurrentObjective(*SaveData::current) : nullptr;
    objectiveLabel->SetText(objective != nullptr ? objective->GetLocalizedText() : "[ NO DATA ]");
}
