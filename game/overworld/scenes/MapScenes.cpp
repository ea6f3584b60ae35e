/*
 * Turns a script's lines into scenes over the map. Perform looks the verb up in one table, opens a
 * scene if the second word is an opening one, and passes the line on to the scene that is open.
 * The list of scenes also keeps killed ones until their objects are gone, so its users have to
 * tell the two apart. Popups go their own way through ShowPopup, and Clear ends both.
 */
#include "game/overworld/scenes/MapScenes.h"

#include <array>

#include "game/overworld/scenes/ManagerGenericPopup.h"
#include "game/overworld/scenes/StoryScene.h"
#include "game/ui/screen/ViewportLoader.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

// A viewport is created without a parent, so it is attached here. The result is null when there is
// no viewport or when it carries no StoryScene.
StoryScene* FromViewport(std::string_view name, Object& parent) {
    Object* viewport = ViewportLoader::Create(name);
    if (viewport == nullptr) return nullptr;
    viewport->SetParent(&parent);
    return viewport->Get<StoryScene>();
}

StoryScene* OpenPrologue(Object& parent) {
    return UIPrefabLoader::Spawn<StoryScene>("ui-prologue", &parent);
}
StoryScene* OpenCreation(Object& parent) {
    return UIPrefabLoader::Spawn<StoryScene>("ui-creation", &parent);
}
StoryScene* OpenEpilogue(Object& parent) {
    return UIPrefabLoader::Spawn<StoryScene>("ui-epilogue", &parent);
}
StoryScene* OpenCredits(Object& parent) {
    return UIPrefabLoader::Spawn<StoryScene>("ui-credits", &parent);
}
StoryScene* OpenShipPalmaya(Object& parent) {
    return UIPrefabLoader::Spawn<StoryScene>("ui-ship-palmaya", &parent);
}
StoryScene* OpenZurovAirshipHit(Object& parent) {
    return UIPrefabLoader::Spawn<StoryScene>("ui-zurov-airship-hit", &parent);
}
StoryScene* OpenZurovAirshipBattle(Object& parent) {
    return UIPrefabLoader::Spawn<StoryScene>("ui-zurov-airship-battle", &parent);
}
StoryScene* OpenZurovFinalBattle(Object& parent) {
    return UIPrefabLoader::Spawn<StoryScene>("ui-zurov-final-battle", &parent);
}
StoryScene* OpenDragonfall(Object& parent) {
    return FromViewport("dragonfall", parent);
}
StoryScene* OpenSubmarine(Object& parent) {
    return FromViewport("submarine", parent);
}

enum class Second { Replaces, IsDropped };  // what becomes of another one while the first is open

// A row ties a verb to the function that opens its scene and to the words that may do so. Where a
// row gives one word, the other place in the array is an empty view, which would match a missing
// field; Perform therefore turns such lines away before it searches.
struct Kind {
    std::string_view verb;
    StoryScene* (*open)(Object& parent);
    std::array<std::string_view, 2> opening;
    Second second = Second::Replaces;
};
constexpr Kind Kinds[] = {
    {"prologue", OpenPrologue, {"initialize"}},
    {"creation", OpenCreation, {"initialize"}},
    {"epilogue", OpenEpilogue, {"initialize"}},
    {"credits", OpenCredits, {"showfull", "showpartial"}},
    {"palmaya", OpenShipPalmaya, {"showleft", "showright"}},
    {"zurov-airship-hit", OpenZurovAirshipHit, {"initialize"}},
    {"zurov-airship-battle", OpenZurovAirshipBattle, {"initialize"}},
    {"zurov-final-battle", OpenZurovFinalBattle, {"initialize"}},
    {"dragonfall", OpenDragonfall, {"start"}},
    {"submarine", OpenSubmarine, {"create"}, Second::IsDropped},
};

}  // namespace

// The views point at the table's literals, so they stay valid after the call.
std::vector<std::string_view> MapScenes::Verbs() {
    std::vector<std::string_view> verbs;
    for (const Kind& kind : Kinds) verbs.push_back(kind.verb);
    return verbs;
}

// The opening line is performed too: "credits,showfull" opens the credits and then hands them that
// same line. A later "credits,showfull" kills them and opens new ones, while a second
// "submarine,create" is dropped whole.
void MapScenes::Perform(const VerbLine& line, Object& parent) {
    const auto kind = std::ranges::find(Kinds, line.Verb(), &Kind::verb);
    if (kind == std::end(Kinds) || line.Text(1).empty()) return;
    StoryScene* scene = Find(kind->verb);
    if (std::ranges::find(kind->opening, line.Text(1)) != kind->opening.end()) {
        if (scene != nullptr && kind->second == Second::IsDropped) return;
        if (scene != nullptr) scene->Kill();
        // A killed scene may linger for its fade, so its entry stays until the object is gone.
        // Clear can then still reach it.
        std::erase_if(scenes_, [](const Entry& entry) { return entry.scene.Live() == nullptr; });
        scene = kind->open(parent);
        if (scene != nullptr) scenes_.push_back({kind->verb, scene});
    }
    if (scene != nullptr) scene->Perform(line);
}

// Skipping the killed ones matters after a replacement, when the old scene may still stand before
// the new one in the list.
StoryScene* MapScenes::Find(std::string_view verb) const {
    for (const Entry& entry : scenes_) {
        StoryScene* scene = entry.scene.Live();
        if (entry.verb == verb && scene != nullptr && !scene->IsKilled()) return scene;
    }
    return nullptr;
}

// Lingering scenes are asked as well; StoryScene::Kill lowers their flag, so they don't hold the
// map.
bool MapScenes::IsHoldingMap() const {
    return std::ranges::any_of(scenes_, [](const Entry& entry) {
        return entry.scene.Live() != nullptr && entry.scene->blockingEventProgress;
    });
}

void MapScenes::ComeOutOfTheDark(double seconds) {
    for (const Entry& entry : scenes_) {
        if (StoryScene* scene = entry.scene.Live()) scene->ComeOutOfTheDark(seconds);
    }
}

void MapScenes::ShowPopup(std::string_view popupID, Component& map) {
    ManagerGenericPopup* popup = ManagerGenericPopup::Show(popupID, map.Owner());
    if (popup == nullptr) return;
    // The map is handed over only once the popup exists, since nothing else would switch it on
    // again.
    popup->Hold(map);
    popup_ = &popup->Owner();
}

void MapScenes::Clear() {
    if (Object* popup = popup_.Live()) popup->Destroy();
    // The list is emptied before the first scene is destroyed, so whatever asks for a scene during
    // the loop finds none.
    for (const Entry& entry : std::exchange(scenes_, {})) {
        if (StoryScene* scene = entry.scene.Live()) scene->Owner().Destroy();
    }
}
