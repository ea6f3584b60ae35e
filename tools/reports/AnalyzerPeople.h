#pragma once

// Who stands where at the end of each chapter, and what he says: it shows who has missed the story, and who is in two
// places at once. Written to "Logs/".
struct AnalyzerPeople {
    static void Execute();
};
