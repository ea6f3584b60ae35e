#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/map/script/VerbGrammar.h"
#include "tools/places/EventWriter.h"
#include "tools/places/ScriptCommands.h"
#include "tools/places/ScriptLine.h"
#include "tools/places/ScriptWords.h"
#include "tools/world/LanguageList.h"
#include "tools/world/StringFile.h"

class ContentSource;

// Everybody and everything that acts on a map, as content/maps/<number>/events.txt tells it: people, signs, doors and
// what they do and say, in all languages. It becomes the events that the game reads, and a string file. The page
// content/maps/README.md explains the language.
class MapScript {
  public:
    // Holds scripts that all maps may use.
    static constexpr std::string_view Common = "maps/common.txt";

    MapScript(ContentSource& source, std::string file, const std::vector<Language>& languages);

    const std::string& Events() const { return out_.Text(); }
    // Where a part of the events was written; it may be a script that all maps share.
    ScriptLine::Place OriginOf(const Json& part) const { return out_.OriginOf(part); }
    const StringFile& Words() const { return words_.File(); }
    // What events call the texts of that file: "npcs/home>3".
    const std::vector<std::string>& Texts() const { return words_.Addresses(); }

  private:
    struct Actor;
    struct Page;
    using Lines = std::vector<ScriptLine>;

    void Fail(const ScriptLine& line, std::string text);
    void FailToRead(const ScriptLine& line, std::string text);
    Lines ReadLines(std::string_view file);
    void ReadScripts(const Lines& lines);
    void Meet(const ScriptLine& line);
    // Puts the scripts in the place of the lines that use them.
    Lines Expand(const Lines& lines, int depth = 0);
    void ReadActor(const ScriptLine& line);
    void ReadDoors(const ScriptLine& line);
    void AddProperty(const ScriptLine& line, const std::string& property, Actor& actor);
    void CheckWord(const ScriptLine& line, const std::string& word, VerbGrammar::Kind kind);
    void CheckWords(const ScriptLine& line);
    void WriteActor(const ScriptLine& line, const Actor& actor, const Lines& lines);
    void WritePage(const Actor& actor, const ScriptLine& condition, const Lines& lines);

    ContentSource& source_;
    std::string file_;
    ScriptWords words_;
    EventWriter out_;
    CommandForm::Cast cast_;
    ScriptCommands commands_;
    std::map<std::string, Lines, std::less<>> scripts_;
    std::map<int, int> numbers_;  // of actors, with the lines on which they stand
};
