/*
 * Writes both sides' descriptions into the labels and turns on blots only in the column that goes
 * names, where WouldLose says yes.
 */
#include "game/online/screens/WidgetStorySides.h"

void WidgetStorySides::Declare(Fields<WidgetStorySides>& fields) {
    constexpr int Pages = CloudBlob::CountOfSlots;
    fields("here", &WidgetStorySides::here).Count(Pages, Pages);
    fields("cloud", &WidgetStorySides::cloud).Count(Pages, Pages);
    fields("hereBlots", &WidgetStorySides::hereBlots).Count(Pages, Pages);
    fields("cloudBlots", &WidgetStorySides::cloudBlots).Count(Pages, Pages);
}

void WidgetStorySides::Show(const StorySide& stories, const StorySide& copies, Goes goes) {
    // The size of here serves as index for all four lists, which is right because Declare asks for
    // the same count in each.
    for (size_t page = 0; page < here.size(); ++page) {
        here[page]->SetText(stories.Describe(page));
        cloud[page]->SetText(copies.Describe(page));
        hereBlots[page]->SetActive(goes == Goes::Here && stories.WouldLose(page, copies));
        cloudBlots[page]->SetActive(goes == Goes::Cloud && copies.WouldLose(page, stories));
    }
}
