#pragma once

// Makes the map, its dialogue box and its set pieces known to layouts and to the start-up.
struct Overworld {
    static void Register();
};
