#pragma once

#include "engine/scene/Fields.h"

// Writes a new game to slot 1, reads it back and deletes it, and logs each step. A slot that is in use is left alone.
class TestData : public Registered<TestData> {
  public:
    void Started() override;
};
