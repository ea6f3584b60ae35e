#pragma once

#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/data/DatabaseElements.h"

// The badge that tells which element Zurov has taken in the fight on the airship.
class UIZurovElementIndicator : public Registered<UIZurovElementIndicator> {
  public:
    static void Declare(Fields<UIZurovElementIndicator>& fields);

    // One without a face or a name changes nothing.
    void SetupElement(const DatabaseElements::Entry* element);
    const DatabaseElements::Entry* GetCurrentElement() const { return currentElement_; }

    Ref<Object> selfRT;
    Ref<Label> label;
    Ref<Image> faceDisplay;
    std::vector<SpritePtr> faceList;  // each with a name that ends in its element's id

  private:
    const DatabaseElements::Entry* currentElement_ = nullptr;
};
