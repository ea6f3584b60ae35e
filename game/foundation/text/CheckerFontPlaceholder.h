#pragma once

#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Collects the labels whose font doesn't follow the language, for a developer to look at.
class CheckerFontPlaceholder : public Registered<CheckerFontPlaceholder> {
  public:
    std::vector<Ref<Object>> results;

    void Started() override { Owner().Keep(); }
    void Update() override;

  private:
    float timer_ = 0;
};
