#pragma once

// Makes this library ready for the program's start: its component classes, and what others have asked it for.
struct UserInterface {
    static void Register();
};
