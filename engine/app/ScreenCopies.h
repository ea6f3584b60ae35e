#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

// What a tour's screens say, kept as a text beside the tour: "menus/team.tour" has "menus/team.screens". A difference
// fails the tour and is shown line by line, until somebody accepts it.
class ScreenCopies {
  public:
    // For the tour of that file. `isAccepting`: what is shown now replaces what was kept.
    static void Begin(const std::filesystem::path& tour, bool isAccepting);
    // Adds a copy of what is shown. False when there is one of that name already.
    static bool Take(std::string_view name);
    // At the tour's end. What is different, or nothing.
    static std::string Finish();

    // A line that stands above the texts of every copy, for what is shown in other ways; left out while it is empty.
    static void AddNote(std::function<std::string()> note);
    // A number that grows with the program's content stands in copies as "[name]".
    static void AddNumber(std::string name, std::function<int64_t()> number);
};
