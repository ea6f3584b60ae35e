#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Contact sheets of what the packs hold: every picture that a player can meet, as the game will read it.
namespace PackedSheets {

bool DrawPeople(const std::filesystem::path& file, const std::vector<std::string>& names);
bool DrawIcons(const std::filesystem::path& file, const std::vector<std::string>& names);
bool DrawInterface(const std::filesystem::path& file, const std::vector<std::string>& names);
bool DrawEffects(const std::filesystem::path& file, const std::vector<std::string>& names);
// Any folder of the packs: "migrated/emotes/", "ui/"; with "all" behind it every frame.
bool DrawFolder(const std::filesystem::path& file, const std::vector<std::string>& names);
bool DrawMaps(const std::filesystem::path& file, const std::vector<std::string>& names);

}  // namespace PackedSheets
