#pragma once

#include <vector>

#include "engine/scene/Image.h"

// The turning sign that something loads while the game starts. There is one at most, and it outlives the scene in which
// it was made.
class UIIndicatorLoading : public Registered<UIIndicatorLoading> {
  public:
    static void Declare(Fields<UIIndicatorLoading>& fields);
    static Ref<UIIndicatorLoading> instance;
    static void Show();
    static void ClearAllInstances();

    Ref<Object> spinnerRT;
    Ref<Image> display;
    std::vector<SpritePtr> graphics;   // by the name of a language; the first one stands in for all others
    float spinnerRotationSpeed = 360;  // degrees a second

    void Started() override;
    void Update() override;

  private:
    void ChooseGraphic();
};
