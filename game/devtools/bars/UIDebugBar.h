#pragma once

#include "engine/scene/Fields.h"
#include "engine/text/Label.h"

class SaveData;

// One line over everything that tells how the levels of wild creatures come about in the running game.
class UIDebugBar : public Registered<UIDebugBar> {
  public:
    static void Declare(Fields<UIDebugBar>& fields);
    static inline Ref<UIDebugBar> instance;
    static std::string Describe(const SaveData& save);

    Ref<Object> bar;
    Ref<Label> label;

    void Created() override;
    void Update() override;

  private:
    float timer_ = 6;  // overdue, so that the first frame writes the line
};
