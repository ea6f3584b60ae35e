#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Json.h"
#include "LanguageList.h"
#include "ScriptLine.h"
#include "StringFile.h"

class ContentSource;

// Everybody and everything that acts on a map, as content/maps/<number>/events.txt tells it: people, signs, doors and
// what they do and say, in all languages. It becomes the events that the game reads, and a string file. The page
// content/maps/README.md explains the language.
class MapScript {
  public:
    MapScript(ContentSource& source, std::string file, const std::vector<Language>& languages);

    const std::string& Events() const { return out_.Text(); }
    const StringFile& Words() const { return words_; }
    // What events call the texts of that file: "npcs/home>3".
    const std::vector<std::string>& Texts() const { return texts_; }

  private:
    struct Actor;
    using Lines = std::vector<ScriptLine>;

    void Fail(const ScriptLine& line, std::string text);
    void ReadActor(const ScriptLine& line);
    bool ReadPlace(const ScriptLine& line, const std::vector<std::string>& words, size_t at, Actor& actor);
    void WriteDoors(const ScriptLine& line);
    void WriteActor(const Actor& actor, const Lines& lines);
    void WritePage(const Actor& actor, const ScriptLine* condition, const Lines& lines);
    void WriteTamer(const Actor& actor);
    void WriteTravel(std::string_view map, std::string_view x, std::string_view y, std::string_view direction);

    void WriteConditions(const ScriptLine& line, const std::vector<std::string>& switches);
    void WriteCommands(const Lines& lines);
    void WriteSpeech(const ScriptLine& line);
    void WriteChoices(const Lines& lines, size_t& at);
    void WriteBranch(const Lines& lines, size_t& at);
    void WriteMoves(const ScriptLine& line);
    void WriteVerbs(std::string_view verbs);
    void WriteSwitch(std::string_view name);
    void WriteFriendCheck(int id);
    bool WriteSimple(const ScriptLine& line);

    // Keeps a text that stands in all languages below a line; what scripts call it by: "npcs/wickmoor>12".
    std::string Keep(const ScriptLine& line);

    ContentSource& source_;
    std::string file_;
    const std::vector<Language>& languages_;
    std::string folder_;
    StringFile words_;
    std::vector<std::string> texts_;
    int lastWord_ = 0;
    int boxes_ = 0;  // that one person has said in a row
    JsonWriter out_;
    std::map<int, int> numbers_;  // of actors, with the lines on which they stand
};
