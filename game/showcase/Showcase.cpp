/*
 * Puts one named template on a stage once the game's data is there, and either leaves it to be
 * played with or pictures it and quits. BuildScene keeps the name in a static string until Begin
 * opens it; Update polls the start-up each frame and calls Begin once. Open empties the stage
 * before an opener or a plain spawn fills it. What the opener leaves behind, a control and picture
 * times, is used later by Update and TakePicture.
 */
#include "game/showcase/Showcase.h"

#include "engine/app/Application.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/start/BootOverlays.h"
#include "game/foundation/start/GameInitialization.h"
#include "game/showcase/SampleGame.h"
#include "game/ui/parts/UIIndicatorLoading.h"
#include "game/ui/UICancellationOverlayMobile.h"
#include "game/ui/UIConfirmationOverlayMobile.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr const char* Scene = "SceneShowcase";
// Counted in a row: one frame with a finite tween puts the count back to 0.
constexpr int FramesToSettle = 5;

}  // namespace

std::map<std::string, Showcase::Opener, std::less<>> Showcase::openers;
std::string Showcase::wanted;

Ref<Showcase> Showcase::instance;

void Showcase::Add(std::string_view prefab, Opener open) {
    // A second opener under the same name replaces the first.
    openers.insert_or_assign(std::string(prefab), std::move(open));
}

bool Showcase::BuildScene(std::string_view prefab) {
    if (!openers.contains(prefab) && !UIPrefabLoader::Exists(prefab)) return false;
    wanted = prefab;
    return GameLayouts::BuildScene(Scene);
}

void Showcase::Created() {
    instance = this;
}

void Showcase::Started() {
    if (GameInitialization::instance) GameInitialization::instance->BeginBaseInitialization();
}

bool Showcase::HasStartedUp() {
    // Without a GameInitialization there is nothing to wait for.
    if (!GameInitialization::instance) return true;
    GameInitialization& start = *GameInitialization::instance;
    // Reached on each poll until the database is done, so this call has to bear being repeated.
    if (start.GetBaseInitializationStatus().completed) start.BeginDatabaseInitialization();
    return start.GetDatabaseInitializationStatus().completed;
}

void Showcase::Begin() {
    // Keeps Update from coming here a second time.
    isReady_ = true;
    if (Configuration::IsGameplayPlatformMobile()) BootOverlays::link->createTouchOverlays();
    if (wanted.empty()) return;
    Open(wanted);
    // A tour counts as a viewer, so that the quit after the picture doesn't cut it short.
    const bool isWatched = Window::HasDisplay() || !Application::GetOptions().tour.empty();
    if (!isWatched) Start(TakePicture());
}

void Showcase::Update() {
    if (!isReady_) {
        if (!HasStartedUp()) return;
        Begin();
    }
    // A copy, because Open assigns to shown_ and goes on reading its argument.
    if (Input::KeyPressed("F5")) Open(std::string(shown_));
    // Called through a copy: a control that replaces or clears control_ would otherwise destroy
    // itself while it runs.
    if (const auto control = control_) control();
}

void Showcase::Open(std::string_view prefab) {
    // Has to precede the opener, which sets the control and the times that are dropped here.
    Clear();
    shown_ = prefab;
    SampleGame::Begin();
    const auto known = openers.find(prefab);
    if (known != openers.end()) return known->second(*this);
    UIPrefabLoader::SpawnObject(prefab, &Stage());
}

void Showcase::Clear() {
    control_ = nullptr;
    pictureTimes_.clear();
    Stage().DestroyChildren();
    // These are put up without the stage as parent, so destroying its children is not enough.
    UIIndicatorLoading::ClearAllInstances();
    UICancellationOverlayMobile::Hide(0);
    UIConfirmationOverlayMobile::Hide(0);
}

void Showcase::Report(std::string_view text) {
    Object& line = Object::Create("report", &Stage());
    line.Rect().SetSize({1200, 80});
    line.Add<Label>().SetText(text);
}

Routine Showcase::TakePicture() {
    // "lists/shop" is pictured as "lists-shop".
    const std::string name = Text::Replace(shown_, "/", "-");
    // The times count from here. They should ascend: one that is already past is pictured without
    // waiting.
    const double begun = Time::Now();
    for (size_t i = 0; i < pictureTimes_.size(); ++i) {
        while (Time::Now() < begun + pictureTimes_[i]) co_await NextFrame();
        Application::TakePicture(fmt::format("{}-{}", name, i + 1));
    }
    if (pictureTimes_.empty()) {
        for (int still = 0; still < FramesToSettle; still = Tween::AnyFinite() ? 0 : still + 1) co_await NextFrame();
        Application::TakePicture(name);
    }
    co_await NextFrame();
    Screen::Quit();
}
