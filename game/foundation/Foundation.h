#pragma once

// Makes this room ready for the program's start: its component classes, its start-up steps, and what other rooms have
// asked it for.
struct Foundation {
    static void Register();
};
