#pragma once

#include <string>

#include "engine/core/Text.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "game/ui/screen/ViewportLoader.h"

// Opens a viewport as soon as its scene begins, for those who work on it. The version "auto" suits the screen.
class TestViewportLoader : public Registered<TestViewportLoader> {
  public:
    static void Declare(Fields<TestViewportLoader>& fields) {
        fields("ViewportBaseName", &TestViewportLoader::ViewportBaseName);
        fields("ViewportVersion", &TestViewportLoader::ViewportVersion);
    }
    std::string ViewportBaseName;
    std::string ViewportVersion;

    void Created() override {
        const std::string version = Text::LowerAscii(Text::Trim(ViewportVersion));
        ViewportLoader::Create(ViewportBaseName, version == "auto" ? "" : ViewportVersion);
    }
};
