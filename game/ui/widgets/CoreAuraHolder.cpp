/*
 * Keeps one aura as the child of a holder and uses the holder's lower-cased name as the record of
 * which one it has. RefreshAura reduces an item to an aura id, and Show compares that id with the
 * name, so asking for the same aura again skips the removal and the new spawn.
 */
#include "game/ui/widgets/CoreAuraHolder.h"

#include "engine/core/Text.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr std::string_view EmptyName = "holder-aura";
constexpr int MostRemoved = 10;
constexpr Vec2 Place{0, -50};
constexpr float Scale = 15;
constexpr Color Shine{1, 1, 1, 0.5f};

void Spawn(Object& holder, std::string_view aura) {
    Object* spawned = UIPrefabLoader::SpawnObject(aura, &holder);
    if (spawned == nullptr) return;
    spawned->Rect().SetPosition(Place);
    spawned->Rect().SetScale(Scale);
    if (SkeletonGraphic* body = spawned->Get<SkeletonGraphic>()) body->SetColor(Shine);
}

}  // namespace

void CoreAuraHolder::RefreshAura(Object* holder, const DatabaseItems::Entry* item) {
    Show(holder, item != nullptr && item->IsCore() ? item->GetCoreAuraPrefabName() : "");
}

void CoreAuraHolder::Show(Object* holder, std::string_view aura) {
    if (holder == nullptr) return;
    const std::string name = Text::LowerAscii(aura.empty() ? EmptyName : aura);
    // An empty id clears even when the name already matches.
    if (Text::LowerAscii(holder->Name()) != name || aura.empty()) {
        ClearAuraHolder(holder);
        holder->SetName(name);
        if (!aura.empty()) Spawn(*holder, aura);
    }
    holder->SetActive(!aura.empty());
}

void CoreAuraHolder::ClearAuraHolder(Object* holder) {
    if (holder == nullptr) return;
    // Detaching the first child moves the next one up, so index 0 is right each time.
    for (int i = 0; i < MostRemoved && holder->ChildCount() > 0; ++i) holder->Child(0)->DetachAndDestroy();
}
