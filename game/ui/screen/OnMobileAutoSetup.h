#pragma once

#include "engine/core/Json.h"
#include "engine/scene/Object.h"

// Changes that an object of a layout gets on phones alone, before any of its hooks runs. The layout writes them as
// "phone": { "scale": 1.2, "pos": [0, 40] }. They are applied in this order, whatever the order in the file:
//
//     touchable            its canvas takes touches
//     group                its group is switched on
//     blocksTouches        its group stops touches
//     scale, multiplyScale local scale, then a factor on it
//     pos
//     on                   false: inactive
//     show, hide           nodes by their names, the nearest ones
//     disable              its own components, by their classes
//     pivot, anchorMax, anchorMin, size
//     preferred            size in a layout group
//     match                { "tag": "square", "value": 0 }: how its canvas scales on screens with that tag
//     expand               its canvas scales so that everything fits
//     sprite
struct OnMobileAutoSetup {
    static void Apply(Object& object, const Json& settings);
};
