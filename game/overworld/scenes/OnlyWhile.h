#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "game/save/SaveData.h"

// Its object is part of a scene only before a switch of the story is on, or only since then: people in a picture can't
// stand elsewhere at the same time.
class OnlyWhile : public Registered<OnlyWhile> {
  public:
    static void Declare(Fields<OnlyWhile>& fields) {
        fields("before", &OnlyWhile::before);
        fields("since", &OnlyWhile::since);
    }

    void Created() override {
        const auto isOn = [](int32_t id) { return SaveData::current != nullptr && SaveData::current->GetSwitch(id); };
        if ((before != 0 && isOn(before)) || (since != 0 && !isOn(since))) Owner().SetActive(false);
    }

    int32_t before = 0, since = 0;  // 0: whenever
};
