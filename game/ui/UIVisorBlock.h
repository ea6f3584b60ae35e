#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"

// One hint of the header bar: a button's picture and what it does.
class UIVisorBlock : public Registered<UIVisorBlock> {
  public:
    static void Declare(Fields<UIVisorBlock>& fields);

    void Populate(std::string_view text);
    void Show() { SetAlpha(1); }
    void Hide() { SetAlpha(0); }  // it keeps its place
    void Clear();

    Ref<Image> icon;
    Ref<Label> label;

  private:
    void SetAlpha(float alpha);
};
