/*
 * Looks for content that can't be read and shows a notice naming it. IsThere says whether the
 * notice is needed, and Show builds its scene and stores the way on. At a press, Update takes that
 * way if the game is playable and quits otherwise.
 */
#include "game/frontend/UIContentProblem.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/World.h"
#include "game/core/GameStrings.h"
#include "game/core/ServiceResources.h"
#include "game/core/TableFile.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr const char* Layout = "SceneContentProblem";  // a scene's, since those are always there
constexpr size_t MostNames = 6;

// The texts may be what is missing.
std::string Message() {
    // A text that starts with '<' counts as missing too, and the built-in English sentence takes
    // its place.
    const bool hasTexts = GameStrings::HasTexts() && !GameStrings::Get("ui-patch-1/data", 41).starts_with('<');
    return hasTexts ? GameStrings::Get("ui-patch-1/data", 41)
                    : "Some pages of this game are missing or damaged. Please install it again. Your stories are safe.";
}

// What nobody can play without.
std::vector<std::string> FindDamaged() {
    std::vector<std::string> names = TableFile::Unreadable();
    for (const auto& pack : ServiceResources::Packs()) {
        // A missing pack has no layouts to look through; IsThere counts it by itself.
        if (pack == nullptr) continue;
        for (std::string& layout : GameLayouts::FindDamaged(*pack, "prefabs-ui/")) names.push_back(std::move(layout));
    }
    return names;
}

}  // namespace

void UIContentProblem::Declare(Fields<UIContentProblem>& fields) {
    fields("message", &UIContentProblem::message);
}

bool UIContentProblem::IsPlayable() {
    return FindDamaged().empty() && UIPrefabLoader::Exists("ui-title");
}

bool UIContentProblem::IsThere() {
    // A missing pack alone brings up the notice but leaves IsPlayable true, so the player can go
    // on from it.
    return !IsPlayable() || std::ranges::count(ServiceResources::Packs(), nullptr) > 0;
}

Object* UIContentProblem::Show(std::function<void()> goOn) {
    GameLayouts::BuildScene(Layout);
    const auto built = World::Collect<UIContentProblem>();
    // Null tells the caller that there is no notice, and goOn isn't called from here.
    if (built.empty()) return nullptr;
    built.front()->goOn_ = std::move(goOn);
    return &built.front()->Owner();
}

void UIContentProblem::Created() {
    std::vector<std::string> names = FindDamaged();
    // Nine names become the first six and "...".
    if (names.size() > MostNames) {
        names.resize(MostNames);
        names.emplace_back("...");
    }
    message->SetText(fmt::format("{}\n<size=70%>{}", Message(), Text::Join(names, ", ")));
}

void UIContentProblem::Update() {
    if (!goOn_ || !ManagerInput::ANY_BUTTON_JUST_PRESSED()) return;
    if (!IsPlayable()) return Screen::Quit();
    Owner().SetActive(false);
    // goOn_ is emptied before the call, so a later press finds nothing to run a second time.
    std::exchange(goOn_, nullptr)();
}
