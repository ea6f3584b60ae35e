/*
 * Chooses what the tool does by its first word. The word is compared with the names in a table of
 * verbs, the matching row's function gets the remaining words, and its result becomes the exit
 * code. Without a word, or with an unknown one, the usage of each verb is printed instead. A new
 * verb needs only a row in the table, which serves both the search and the help.
 */
#include <malloc.h>

#include <cstdio>
#include <cstring>

#include "tools/builder/Verbs.h"

namespace {

// One line a verb.
const Verb AllVerbs[] = {
    {"content", "content [--fresh]           builds the game's packs from content/", Verbs::Content},
    {"check", "check                       builds the packs and looks for faults in them", Verbs::Check},
    {"sheet", "sheet KIND FILE.png [NAME]  a contact sheet, whole or of one family", Verbs::Sheet},
    {"hour", "hour [SEED]                 plays an hour without a window, saves the game and loads it again",
     Verbs::Hour},
    {"battle", "battle PARTY PARTY [SEED] [SCENE]  tells a battle in words", Verbs::Battle},
    {"duel",
     "duel PARTY PARTY [TIMES] [SEED] [map=N] [on=SWITCH,...]  who wins, how long it takes, and which skills decide it",
     Verbs::Duel},
    {"odds",
     "odds TIMES [+LEVELS] FOLDER ...  how hard tamers are for the games that a tour's `chronicle` has kept, or would "
     "be\n"
     "                              with the custom rule \"Difficulty\"",
     Verbs::Odds},
    {"tricks",
     "tricks TIMES FOLDER ...     the same for players who don't think: always the first skill, that with the whole\n"
     "                              purse in potions, the strongest alone and the opponent asleep, a mushroom that "
     "drains",
     Verbs::Tricks},
    {"loners",
     "loners TIMES [map=N] FOLDER ...  who goes furthest against bosses all alone, of all in early grass (up to map "
     "N)\n"
     "                              with any choice of skills",
     Verbs::Loners},
    {"encore",
     "encore TIMES FOLDER ...     the same for the party that has just seen the credits: rematches, and all that "
     "follows",
     Verbs::AfterTheStory},
    {"balance", "balance [TIMES] [SEED]      how starters and elements fare, and how often stamina runs short",
     Verbs::Balance},
    {"fairness",
     "fairness [TIMES] [SEED]     the weakest and strongest families, and which skills are worth a turn, or too "
     "much in a long battle",
     Verbs::Fairness},
    {"report", "report NAME|all FOLDER      writes reports on tables, maps and texts", Verbs::Reports},
    {"unlock", "unlock FILE                 the code that opens a story which permadeath has ended, of its data-1.dat",
     Verbs::Unlock},
};

int Explain() {
    // A row's usage begins with the verb itself, so only the tool's name is put before it.
    std::puts("usage:");
    for (const Verb& verb : AllVerbs) std::printf("  lumoran-tool %s\n", verb.usage);
    // By custom, 2 tells a shell that the command line was wrong.
    return 2;
}

}  // namespace

int main(int count, char** words) {
    // Large buffers come and go all the time; keeping their memory saves a third of the time.
    mallopt(M_MMAP_THRESHOLD, 1 << 30);
    // 1 << 30 bytes are 1 GiB: free memory at the top of the heap goes back to the system only
    // beyond that, instead of being fetched again for the next buffer.
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    // Must come before the loop, which reads words[1].
    if (count < 2) return Explain();
    for (const Verb& verb : AllVerbs) {
        // Two pointers mark off the remaining words. For "duel A B" the count is 4, so they span
        // words[2] and words[3]; for a verb alone they are equal and the list is empty.
        if (std::strcmp(verb.name, words[1]) == 0) return verb.run({words + 2, words + count});
    }
    return Explain();
}
