#include "Boot.h"

#include "AssetPackDelivery.h"
#include "Configuration.h"
#include "EffectStage.h"
#include "Gallery.h"
#include "GameLayouts.h"
#include "Log.h"
#include "ManagerInput.h"
#include "ServiceResources.h"
#include "Showcase.h"
#include "Time.h"
#include "World.h"

namespace {

constexpr const char* Preloader = "ScenePreloader";

// On Android phones the packs are fetched first; elsewhere they are there, and the makers introduce themselves.
std::string FirstScene() {
    if (Configuration::PLATFORM != "mobile-android") return "SceneSplash";
    return GameLayouts::HasScene(Preloader) ? Preloader : "SceneInitialization";
}

bool BuildScene(std::string_view name) {
    if (name == "gallery") return Gallery::Build();
    if (EffectStage::Build(name)) return true;
    return GameLayouts::HasScene(name) ? GameLayouts::BuildScene(name) : Showcase::BuildScene(name);
}

AssetPackDelivery::Mode ModeOf(Options::Delivery delivery) {
    switch (delivery) {
        case Options::Delivery::Ready:
            return AssetPackDelivery::Mode::Ready;
        case Options::Delivery::Slow:
            return AssetPackDelivery::Mode::Slow;
        case Options::Delivery::Wifi:
            return AssetPackDelivery::Mode::Wifi;
        case Options::Delivery::Fail:
            return AssetPackDelivery::Mode::Fail;
    }
    return AssetPackDelivery::Mode::Ready;
}

}  // namespace

void Boot::ChooseEdition(const Options& options) {
    if (!options.edition.empty()) Configuration::PLATFORM = options.edition;
    AssetPackDelivery::SetMode(ModeOf(options.delivery));
    Time::SetTargetRate(Configuration::GetDesiredFrameRate());
}

void Boot::EnterFirstScene(const std::string& scene) {
    ManagerInput::Initialize();
    World::SetSceneBuilder(BuildScene);
    const std::string first = scene.empty() ? FirstScene() : scene;
    if (first != Preloader) ServiceResources::MountFolder();
    World::Load(first);
}
