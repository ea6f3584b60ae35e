#pragma once

class ContentSource;
class NameBook;
struct CheckedMap;

// Looks through a map.txt: its settings, the signs on its grid and the things placed by name.
class TilesCheck {
  public:
    static void Run(const CheckedMap& map, ContentSource& content, NameBook& names);
};
