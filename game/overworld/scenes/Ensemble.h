#pragma once

#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Image.h"

// The figures of one painting, each a picture of its own that breathes at its own pace. They fade with the image on
// their object, if it has one.
class Ensemble : public Registered<Ensemble> {
  public:
    static void Declare(Fields<Ensemble>& fields);
    // Each number has a pace of its own.
    static void LetBreathe(Object& figure, size_t number);

    void Created() override;
    void Update() override;

    std::vector<SpritePtr> figures;  // each lies in its place by its pivot

  private:
    std::vector<Ref<Image>> shown_;
};
