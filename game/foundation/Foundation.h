#pragma once

// Makes this library ready for the program's start: its component classes, its start-up steps, and what others have
// asked it for.
struct Foundation {
    static void Register();
};
