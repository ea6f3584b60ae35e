/*
 * When created, compares the running platform with a list from the layout, and either creates a
 * new object with a Canvas or switches itself off.
 */
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/scene/Canvas.h"
#include "game/core/Configuration.h"

// Brings a further canvas into the scene, on some editions only.
class CanvasBootstrap : public Registered<CanvasBootstrap> {
  public:
    static void Declare(Fields<CanvasBootstrap>& fields) {
        fields("onGameplayPlatforms", &CanvasBootstrap::onGameplayPlatforms);
    }
    std::vector<std::string> onGameplayPlatforms;

    static void Execute() { Object::Create("canvas_instanced").Add<Canvas>(); }
    void Created() override {
        // The names must match exactly, and an empty list means that no platform gets the canvas.
        if (std::ranges::find(onGameplayPlatforms, Configuration::PLATFORM) == onGameplayPlatforms.end()) {
            return SetEnabled(false);
        }
        Execute();
    }
};
