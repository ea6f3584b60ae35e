/*
 * Fills a new look with the usual settings of its kind and answers questions about kinds, all from
 * the table in LookKind.
 */
#include "engine/graphics/Look.h"

#include "engine/core/Text.h"
#include "engine/graphics/LookKind.h"

Look::Look(Kind kind) : kind(kind) {
    color = LookKind::Of(kind).color;
    values = LookKind::Of(kind).values;
}

bool Look::IsMoving() const {
    // Bit i marks `values[i]` as a speed; a negative one moves as well.
    const uint32_t speeds = LookKind::Of(kind).speeds;
    for (size_t i = 0; i < values.size(); i++)
        if ((speeds >> i & 1) != 0 && values[i] != 0) return true;
    return false;
}

Look::Kind Look::Named(std::string_view name) {
    for (int i = 0; i < static_cast<int>(Kind::Count); i++)
        if (Text::EqualsIgnoringCase(LookKind::Of(static_cast<Kind>(i)).name, name)) return static_cast<Kind>(i);
    return Kind::Plain;
}
