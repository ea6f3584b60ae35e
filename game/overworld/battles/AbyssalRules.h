#pragma once

#include "game/save/Party.h"
#include "game/save/tables/DatabaseTamers.h"

// What is harder in the abyss, and in Scaldur's cave within it. Each rule looks at the present map and does nothing
// elsewhere.
class AbyssalRules {
  public:
    static void EquipWildAbyssalEncounterWithCores(Unit& unit);
    // When a wild creature is met on the way to Scaldur.
    static void InflictScaldurCaveBurnEffectOnParty();
    // Before a tamer's battle in Scaldur's own hall. Who has lost there before gets some help.
    static void PrepareForScaldur(const DatabaseTamers::Entry& tamer, Party& enemyParty);
    // Once a step. Every second one hurts, but never much.
    void PerformAbyssalPartyDamageFromScaldurCaveIfPossible();

  private:
    bool _abyssalScaldurCaveShouldHurtNextStep = true;
};
