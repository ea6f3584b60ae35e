#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// A page of texts for those who work on them: starts the game up, and shows the page when everything is there. The
// right and left buttons go through the languages.
class TextPage : public Registered<TextPage> {
  public:
    static void Declare(Fields<TextPage>& fields);
    void Started() override;
    void Update() override;

  private:
    void ShowLanguage(int step);
    Ref<Object> page_;
};
