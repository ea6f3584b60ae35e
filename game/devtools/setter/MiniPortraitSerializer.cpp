/*
 * Collects the placement of dialogue portraits as lines of text and writes them to a file. F7 adds
 * a line for the portrait that the map's dialogue shows, and F8 writes all lines gathered so far.
 * Both work on the same growing text, so snapshots come first and one save can cover many faces.
 */
#include "game/devtools/setter/MiniPortraitSerializer.h"

#include "engine/core/Files.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "engine/graphics/Look.h"
#include "engine/input/Input.h"
#include "game/overworld/ManagerMap.h"

namespace {

constexpr const char* MinisFile = "Assets/staging/minis.json";
// Indices into the look's values, so they must follow the order in which that look keeps them.
constexpr size_t RightClipValue = 1, OffsetValue = 4;  // of the look that fades a face's edge

}  // namespace

void MiniPortraitSerializer::Declare(Fields<MiniPortraitSerializer>& fields) {
    fields.Action("Snapshot", &MiniPortraitSerializer::Snapshot);
    fields.Action("Save", &MiniPortraitSerializer::Save);
}

void MiniPortraitSerializer::Snapshot() {
    const Image* image = Owner().Get<Image>();
    // Needs an image on this very object and a map with a dialogue manager; otherwise the key does
    // nothing.
    if (image == nullptr || !ManagerMap::instance || !ManagerMap::instance->dialogueManager) return;
    const std::string& file = ManagerMap::instance->dialogueManager->targetMiniPortraitFile;
    // Cuts at the first dash and drops the folder, so that "minis/fox-happy" becomes "fox".
    // Without a dash the whole name stays.
    const std::string name = Text::Replace(file.substr(0, file.find('-')), "minis/", "");
    // Each name is taken once, so variants after the dash share the first line. A later snapshot
    // of the same name doesn't replace it.
    if (file.empty() || !processed.insert(name).second) return;
    // Stored as the distance from the origin of the minis, not as a place on the screen.
    const Vec2 place = Rect().Position() - Dialogue::MiniOrigin;
    const auto& look = image->GetLook();
    // The order is x, y, scale, right clip, offset. Only the horizontal scale is read, and a
    // portrait without a look gets 0 for the last two.
    builder += fmt::format("{{\"{}\" , ({},{},{}f,{}f,{}f) }},\n", name, Numbers::Truncate(place.x),
                           Numbers::Truncate(place.y), Numbers::ToText(Rect().Scale().x),
                           Numbers::ToText(look ? look->values[RightClipValue] : 0.0f),
                           Numbers::ToText(look ? look->values[OffsetValue] : 0.0f));
}

void MiniPortraitSerializer::Save() {
    std::error_code problem;
    // The outcome isn't looked at here: if the folder can't be made, the write below fails and
    // gives the reason.
    std::filesystem::create_directories(Files::Path(MinisFile).parent_path(), problem);
    // The text isn't emptied afterwards, so each save replaces the file with everything since the
    // start.
    const std::string reason = Files::ReplaceWith(MinisFile, builder);
    if (!reason.empty()) Log::Error("[MiniPortraitSerializer] {} can't be written: {}", MinisFile, reason);
}

void MiniPortraitSerializer::Update() {
    if (Input::KeyPressed("F7")) Snapshot();
    if (Input::KeyPressed("F8")) Save();
}
