#pragma once

#include <memory>

#include "engine/text/Label.h"

// Another font for its object's label, in languages that do with Latin or Cyrillic letters.
class RuntimeFontSetterOverridingStandardFont : public Registered<RuntimeFontSetterOverridingStandardFont> {
  public:
    static void Declare(Fields<RuntimeFontSetterOverridingStandardFont>& fields);
    std::shared_ptr<FontAsset> overridingFont;
};

// Gives its object's label the font of the present language, plain or outlined.
class RuntimeFontSetter : public Registered<RuntimeFontSetter> {
  public:
    static void Declare(Fields<RuntimeFontSetter>& fields);

    enum class Mode { NAKED, STROKE };
    Mode targetMode = Mode::NAKED;

    void Created() override;
    void Enabled() override { Update(); }  // it may have been hidden during a change
    void Update() override;

  private:
    // A label without a font to be had keeps the one it has.
    void SetupFont();
    int32_t knownUpdateFlag_ = -1;
};
