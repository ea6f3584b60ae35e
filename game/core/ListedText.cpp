/*
 * Folds the names from the left: the list so far and the next name fill one line's placeholders.
 */
#include "game/core/ListedText.h"

#include "game/core/GameStrings.h"

std::string ListedText::Join(const std::vector<std::string>& names) {
    constexpr int AndNextLine = 7;
    std::string list;
    for (const std::string& name : names)
        list = list.empty() ? name : GameStrings::Get("ui/generic", AndNextLine, list, name);
    return list;
}
