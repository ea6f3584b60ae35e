#pragma once

// Where the story sends the hero at each of its moments: what the journal, the open quests and people near by say, one
// below the other. They have to name the same next thing. Written to "Logs/".
struct AnalyzerTrail {
    static void Execute();
};
