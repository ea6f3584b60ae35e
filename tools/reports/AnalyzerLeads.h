#pragma once

// Who or what tells players of each species: its page in the encyclopedia, people and signs that name it, and the lists
// of those who ask for it. Whoever is named by nobody has to be meant as a surprise. Written to "Logs/".
struct AnalyzerLeads {
    static void Execute();
};
