/*
 * Describes the entries of the language list and the views of a row. An entry names its language
 * by a key for comparison and its visible text by a file and line, so the two are independent of
 * each other.
 */
#pragma once

#include <string>

#include "engine/scene/Image.h"
#include "game/foundation/text/LocalizedLabel.h"
#include "game/ui/lists/RecyclingList.h"

struct OSA_ItemModel_UIMenuSettingsLanguages {
    std::string textTargetFile;
    int32_t textTargetLine = 0;
    // Moves the cursor only; the row's colour doesn't depend on it.
    bool selected = false;
    // Has to be in lower case, as it is compared with the lowered id of the current language:
    // "english" matches an id "English", but "English" here would match nothing.
    std::string language = "english";
};

struct UIMenuSettingsLanguagesViewHolder : ViewsHolder {
    Ref<Image> buttonBase;
    Ref<Object> cursor;
    Ref<Label> label;
    Ref<LocalizedLabel> localization;
    void CollectViews(ViewCollector& views) {
        views("button", buttonBase);
        views("button/cursor", cursor);
        views("button/label", label);
        views("button/label", localization);
    }
};

// The languages to choose from. The present one is marked.
class OSAUIMenuSettingsLanguages
    : public Registered<OSAUIMenuSettingsLanguages,
                        RecyclingList<OSA_ItemModel_UIMenuSettingsLanguages, UIMenuSettingsLanguagesViewHolder>> {
  protected:
    void UpdateViewsHolder(UIMenuSettingsLanguagesViewHolder& views,
                           const OSA_ItemModel_UIMenuSettingsLanguages& model) override;
};
