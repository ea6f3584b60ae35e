#pragma once

#include <set>
#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

// For whoever tunes the small faces of the dialogue box. Put on that picture, it notes how each face is placed, as
// lines for the table of DialogueTables::Minis. F7 takes a snapshot, F8 saves; buttons can be bound to both.
class MiniPortraitSerializer : public Registered<MiniPortraitSerializer> {
  public:
    static void Declare(Fields<MiniPortraitSerializer>& fields);

    // Notes the face that is shown now, unless it has been noted before.
    void Snapshot();
    // Writes all that was noted since the program started to "Assets/staging/minis.json".
    void Save();

    void Update() override;

    static inline std::set<std::string> processed;
    static inline std::string builder;
};
