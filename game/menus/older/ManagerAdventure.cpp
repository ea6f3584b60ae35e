/*
 * Switches between a home view, a story list and a quest list, of which one is shown at a time.
 * ShowView remembers the current view in view_, and CloseButtonPressed uses that to choose between
 * going home and leaving the scene. Each list is filled anew when its home button is pressed, and
 * its info window stays dimmed and without labels until an entry is shown in it. It reads the save
 * and changes nothing there.
 */
#include "game/menus/older/ManagerAdventure.h"

#include <algorithm>

#include "game/menus/ChildViews.h"
#include "game/menus/QuestProgress.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"

namespace {

constexpr float EmptyWindowAlpha = 0.3f;

}  // namespace

void ManagerAdventure::Declare(Fields<ManagerAdventure>& fields) {
    fields("viewHome", &ManagerAdventure::viewHome);
    fields("viewStory", &ManagerAdventure::viewStory);
    fields("viewQuests", &ManagerAdventure::viewQuests);
    fields("fader", &ManagerAdventure::fader);
    fields("storyList", &ManagerAdventure::storyList);
    fields("ongoingStorySlotSkin", &ManagerAdventure::ongoingStorySlotSkin);
    fields("completedStorySlotSkin", &ManagerAdventure::completedStorySlotSkin);
    fields("storyInfoWindowRT", &ManagerAdventure::storyInfoWindowRT);
    fields("storyInfoObjectiveHeader", &ManagerAdventure::storyInfoObjectiveHeader);
    fields("storyInfoObjectiveDescription", &ManagerAdventure::storyInfoObjectiveDescription);
    fields("questList", &ManagerAdventure::questList);
    fields("completedQuestSlotSkin", &ManagerAdventure::completedQuestSlotSkin);
    fields("startedQuestSlotSkin", &ManagerAdventure::startedQuestSlotSkin);
    fields("unknownQuestSlotSkin", &ManagerAdventure::unknownQuestSlotSkin);
    fields("questInfoWindowRT", &ManagerAdventure::questInfoWindowRT);
    fields("questSummaryHeader", &ManagerAdventure::questSummaryHeader);
    fields("questSummaryLabel", &ManagerAdventure::questSummaryLabel);
    fields("questObjectiveHeader", &ManagerAdventure::questObjectiveHeader);
    fields("questObjectiveLabel", &ManagerAdventure::questObjectiveLabel);
    fields("questRewardsHeader", &ManagerAdventure::questRewardsHeader);
    fields("questRewardsLabel", &ManagerAdventure::questRewardsLabel);
    fields.Action("HomeMainStoryButtonPressed", &ManagerAdventure::HomeMainStoryButtonPressed);
    fields.Action("HomeQuestsButtonPressed", &ManagerAdventure::HomeQuestsButtonPressed);
    fields.Action("CloseButtonPressed", &ManagerAdventure::CloseButtonPressed);
}

void ManagerAdventure::Open(const std::string&) {
    // The view is chosen before the fade begins, so home is what comes out of the black.
    ShowView(viewHome);
    fader->FadeIn(1, Black);
}

void ManagerAdventure::ShowView(const Ref<Object>& view) {
    view_ = view;
    // Compares references to find the one to show, and hides the other two in the same pass.
    for (const Ref<Object>& one : {viewHome, viewStory, viewQuests}) Panel::Show(*one, one == view);
}

void ManagerAdventure::CloseButtonPressed() {
    if (view_ != viewHome) return ShowView(viewHome);
    // The exchange returns the old value, so the first press gets false and starts the fade. A
    // second press during the fade gets true and does nothing, so Close isn't asked for twice.
    if (!std::exchange(LEAVING_SCENE, true)) fader->FadeOut(0.25f, Black, [this] { Close(); });
}

// --- The story

void ManagerAdventure::HomeMainStoryButtonPressed() {
    ShowView(viewStory);
    // Emptied first, since without any pages nothing below fills the window and it has to stay
    // dimmed.
    ShowStoryWindow(false);
    const std::vector<const DatabaseJournal::Entry*> pages = DatabaseJournal::GetAvailableEntries(*SaveData::current);
    // This lambda and the one for presses each hold a copy of the pages, so they don't depend on
    // the local vector after this method returns.
    const auto fill = [this, pages](Object& slot, size_t i) {
        // The first entry counts as the ongoing one: three pages get the ongoing skin once and the
        // completed skin twice.
        slot.GetOrAdd<Image>().SetSprite(i == 0 ? ongoingStorySlotSkin : completedStorySlotSkin);
        ChildViews::SetText(slot, "label", pages[i]->GetLocalizedTitle());
    };
    FillList(*storyList, pages.size(), fill, [this, pages](size_t i) { JournalSlotPressed(*pages[i]); });
    // Shows the first page without waiting for a press, which the quest list doesn't do.
    if (!pages.empty()) JournalSlotPressed(*pages.front());
}

void ManagerAdventure::JournalSlotPressed(const DatabaseJournal::Entry& page) {
    ShowStoryWindow(true);
    storyInfoObjectiveDescription->SetText(page.GetLocalizedSummary());
}

void ManagerAdventure::ShowStoryWindow(bool isFilled) {
    // Dims the window but hides the labels, so an empty window remains visible as a faint frame.
    Panel::Dim(storyInfoWindowRT->Owner(), isFilled ? 1 : EmptyWindowAlpha);
    for (const Ref<Label>& label : {storyInfoObjectiveHeader, storyInfoObjectiveDescription})
        label->Owner().SetActive(isFilled);
}

// --- Quests

void ManagerAdventure::HomeQuestsButtonPressed() {
    ShowView(viewQuests);
    ShowQuestWindow(false);
    std::vector<const DatabaseQuests::Entry*> quests;
    for (const auto& [id, quest] : DatabaseQuests::data) quests.push_back(&quest);
    // Sorts by the order of the QuestProgress values; quests with equal progress stay in the
    // database's order. The pointers lead to the database's entries, so copying the vector into
    // the lambdas is cheap.
    std::ranges::stable_sort(quests, {}, ProgressOf);
    FillList(
        *questList, quests.size(), [this, quests](Object& slot, size_t i) { FillQuestSlot(slot, *quests[i]); },
        [this, quests](size_t i) { QuestSlotPressed(*quests[i]); });
}

void ManagerAdventure::FillQuestSlot(Object& slot, const DatabaseQuests::Entry& quest) const {
    const QuestProgress progress = ProgressOf(&quest);
    // Indexed by the number of the progress value, so the order here must match the enum: 0
    // started, 1 completed, 2 unknown. A change to the enum has to be made here as well.
    const SpritePtr skins[] = {startedQuestSlotSkin, completedQuestSlotSkin, unknownQuestSlotSkin};
    slot.GetOrAdd<Image>().SetSprite(skins[static_cast<int>(progress)]);
    // A quest not yet begun keeps its row and its code, but its title is blank and its preview
    // hidden.
    ChildViews::SetText(slot, "title", progress != QuestProgress::NotBegun ? quest.GetLocalizedTitle() : "");
    ChildViews::SetText(slot, "code", quest.GetCodeText());
    ChildViews::SetActive(slot, "preview", progress != QuestProgress::NotBegun);
}

void ManagerAdventure::QuestSlotPressed(const DatabaseQuests::Entry& quest) {
    const DatabaseQuests::Entry::Objective* objective = quest.GetCurrentObjective(*SaveData::current);
    // Without a current objective the press is ignored, and the window keeps whatever it showed
    // before.
    if (objective == nullptr) return;
    ShowQuestWindow(true);
    questSummaryLabel->SetText(quest.GetLocalizedSummary());
    questObjectiveLabel->SetText(objective->GetLocalizedText());
    questRewardsLabel->SetText("");
}

void ManagerAdventure::ShowQuestWindow(bool isFilled) {
    // Works like ShowStoryWindow, with three pairs of header and text switched together.
    Panel::Dim(questInfoWindowRT->Owner(), isFilled ? 1 : EmptyWindowAlpha);
    for (const Ref<Label>& label : {questSummaryHeader, questSummaryLabel, questObjectiveHeader, questObjectiveLabel,
                                    questRewardsHeader, questRewardsLabel})
        label->Owner().SetActive(isFilled);
}
