#pragma once

#include <functional>
#include <string_view>
#include <vector>

class UIDebugger;

// What the developer's menu offers, from top to bottom. A row that needs a game, a map or a battle does nothing
// without.
namespace DebugRows {

struct Row {
    std::string_view label;
    std::function<void(UIDebugger& menu)> action;
};
const std::vector<Row>& All();

}  // namespace DebugRows
