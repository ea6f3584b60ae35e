#pragma once

#include <string>
#include <vector>

// What lumoran-tool can be told to do. Each verb gets the words behind it and returns the program's exit status.
struct Verb {
    const char* name;
    const char* usage;  // "sheet creatures FILE.png   all creatures on one sheet"
    int (*run)(const std::vector<std::string>& words);
};

namespace Verbs {

int Content(const std::vector<std::string>& words);
int Check(const std::vector<std::string>& words);
int Sheet(const std::vector<std::string>& words);
int Hour(const std::vector<std::string>& words);
// Parties are written as PartyText reads them: "grubbo 12, pippo 14", a tamer, "wild" or "random 20". The words
// "map=5" and "on=13,40" say where they meet and which switches are on.
int Battle(const std::vector<std::string>& words);
int Duel(const std::vector<std::string>& words);
// These four take a number of battles and the folders of a tour's `chronicle`.
int Odds(const std::vector<std::string>& words);
int Tricks(const std::vector<std::string>& words);
int Loners(const std::vector<std::string>& words);
int AfterTheStory(const std::vector<std::string>& words);
int Balance(const std::vector<std::string>& words);
int Fairness(const std::vector<std::string>& words);
int Reports(const std::vector<std::string>& words);
// For the support.
int Unlock(const std::vector<std::string>& words);

// For verbs that look into the game: its packs, tables and English texts. From then on only errors are printed. False,
// and said so, when there are no packs.
bool LoadGame();

}  // namespace Verbs
