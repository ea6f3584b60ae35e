#include "MapScenes.h"

#include <array>

#include "ManagerGenericPopup.h"
#include "StoryScene.h"
#include "UIPrefabLoader.h"
#include "ViewportLoader.h"

namespace {

enum class Source { Template, Viewport };
enum class Second { Replaces, IsDropped };  // what becomes of another one while the first is open

struct Kind {
    std::string_view verb;
    std::string_view layout;
    std::array<std::string_view, 2> opening;
    Source source = Source::Template;
    Second second = Second::Replaces;
};
constexpr Kind Kinds[] = {
    {"prologue", "ui-prologue", {"initialize"}},
    {"creation", "ui-creation", {"initialize"}},
    {"epilogue", "ui-epilogue", {"initialize"}},
    {"credits", "ui-credits", {"showfull", "showpartial"}},
    {"palmaya", "ui-ship-palmaya", {"showleft", "showright"}},
    {"zurov-airship-hit", "ui-zurov-airship-hit", {"initialize"}},
    {"zurov-airship-battle", "ui-zurov-airship-battle", {"initialize"}},
    {"zurov-final-battle", "ui-zurov-final-battle", {"initialize"}},
    {"dragonfall", "dragonfall", {"start"}, Source::Viewport},
    {"submarine", "submarine", {"create"}, Source::Viewport, Second::IsDropped},
};

StoryScene* Spawn(const Kind& kind, Object& parent) {
    if (kind.source == Source::Template) return UIPrefabLoader::Spawn<StoryScene>(kind.layout, &parent);
    Object* viewport = ViewportLoader::Create(kind.layout);
    if (viewport == nullptr) return nullptr;
    viewport->SetParent(&parent);
    return viewport->Get<StoryScene>();
}

}  // namespace

std::vector<std::string_view> MapScenes::Verbs() {
    std::vector<std::string_view> verbs;
    for (const Kind& kind : Kinds) verbs.push_back(kind.verb);
    return verbs;
}

void MapScenes::Perform(const VerbLine& line, Object& parent) {
    const auto kind = std::ranges::find(Kinds, line.Verb(), &Kind::verb);
    if (kind == std::end(Kinds) || line.Text(1).empty()) return;
    StoryScene* scene = Find(kind->verb);
    if (std::ranges::find(kind->opening, line.Text(1)) != kind->opening.end()) {
        if (scene != nullptr && kind->second == Second::IsDropped) return;
        if (scene != nullptr) scene->Kill();
        std::erase_if(scenes_, [](const Entry& entry) { return entry.scene.Live() == nullptr; });
        scene = Spawn(*kind, parent);
        if (scene != nullptr) scenes_.push_back({kind->verb, scene});
    }
    if (scene != nullptr) scene->Perform(line);
}

StoryScene* MapScenes::Find(std::string_view verb) const {
    for (const Entry& entry : scenes_) {
        StoryScene* scene = entry.scene.Live();
        if (entry.verb == verb && scene != nullptr && !scene->IsKilled()) return scene;
    }
    return nullptr;
}

bool MapScenes::IsHoldingMap() const {
    return std::ranges::any_of(scenes_, [](const Entry& entry) {
        return entry.scene.Live() != nullptr && entry.scene->blockingEventProgress;
    });
}

void MapScenes::ShowPopup(std::string_view popupID, Component& map) {
    ManagerGenericPopup* popup = ManagerGenericPopup::Open(popupID, map.Owner());
    if (popup == nullptr) return;
    popup->Hold(map);
    popup_ = &popup->Owner();
}

void MapScenes::Clear() {
    if (Object* popup = popup_.Live()) popup->Destroy();
    for (const Entry& entry : std::exchange(scenes_, {})) {
        if (StoryScene* scene = entry.scene.Live()) scene->Owner().Destroy();
    }
}
