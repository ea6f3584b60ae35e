#pragma once

// Reports on the table of species, a row for each, written to "Logs/".

// Base values with tier, rarity and element.
struct AnalyzerBaseStats {
    static void Execute();
};

// Two files: who lives nowhere, and how often each first stage is listed, itself or through a later stage.
struct AnalyzerDistribution {
    static void Execute();
};

// Who can't do damage at level 4.
struct AnalyzerMinimalDamagingSkills {
    static void Execute();
};

// The values of a creature at sixteen levels.
struct AnalyzerMonsterStats {
    static void Execute();
};

// Base values, evolution and description.
struct AnalyzerMonsterSummary {
    static void Execute();
};

// The skill trees with their skills' names.
struct AnalyzerSkilltreeNames {
    static void Execute();
};
