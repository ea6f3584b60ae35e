#pragma once

// Makes this room ready for the program's start: its component classes, and what other rooms have asked it for.
struct Overworld {
    static void Register();
};
