#include "Look.h"

#include "LookKind.h"
#include "Text.h"

Look::Look(Kind kind) : kind(kind) {
    color = LookKind::Of(kind).color;
    values = LookKind::Of(kind).values;
}

bool Look::IsMoving() const {
    const int speed = LookKind::Of(kind).speed;
    return speed >= 0 && values[static_cast<size_t>(speed)] != 0;
}

Look::Kind Look::Named(std::string_view name) {
    for (int i = 0; i < static_cast<int>(Kind::Count); i++)
        if (Text::EqualsIgnoringCase(LookKind::Of(static_cast<Kind>(i)).name, name)) return static_cast<Kind>(i);
    return Kind::Plain;
}
