#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/Log.h"
#include "engine/core/Routine.h"

// A world of a few records, for tests that want to see one thing happen. Each table can be given another file before
// the tables are loaded.
class SmallWorld {
  public:
    SmallWorld();
    ~SmallWorld();

    // By the name of its table; an empty text takes the file away.
    SmallWorld& Set(const std::string& table, std::string text);
    // Texts of a language that has no others: "ui/rarity", with its lines.
    SmallWorld& SetTexts(const std::string& file, std::string lines);
    void Load();

    // A species of the table "monsters". What `more` says counts before the usual.
    static std::string Species(std::string_view name, std::string_view more = "");
    static std::string Object(std::initializer_list<std::string> members);

    // Makes the files readable without loading anything, for tests of one loader.
    void Mount();
    LogCapture log;

    // Steps a loader through its frames and tells how often it has called back.
    static int RunLoader(Routine (*load)(std::function<void()>));

  private:
    std::map<std::string, std::string> files_;
};
