#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "Fields.h"
#include "PostBattle.h"

// The screen after a victory ("ui-post-battle"): it pays the ledger out, shows what everybody has gained, and goes
// through level-ups and new skills. It ends on black; whoever spawned it destroys it.
class UIPostBattle : public Registered<UIPostBattle> {
  public:
    static void Declare(Fields<UIPostBattle>& fields);

    // The ledger holds the coins already, and has to live until `completion` has run.
    void Show(BattleRewards& rewards, std::function<void()> completion);
    // Who gets an evolution scene afterwards, in the order of the party.
    std::vector<UnitPtr> GetEvolving() const;

  private:
    std::optional<PostBattle> results_;
};
