#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

// Which words may follow a command of a map's script: "in|out [seconds] [color]". Those in brackets may be missing,
// "..." stands behind one that may come again. Some have a meaning, which CommandForm.cpp tells: "seconds" is any
// number that a time can be. Names are left to others.
class CommandForm {
  public:
    using Cast = std::map<int, std::string>;  // everybody on the map, by number

    // What is wrong with a command's words, of which the first is its verb; "" when nothing is.
    static std::string Check(const std::vector<std::string>& words, std::string_view form, const Cast& cast);
    static bool IsDirection(std::string_view word);
};
