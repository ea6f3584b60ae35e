#pragma once

// Makes the story's set pieces and what decorates them known to layouts.
struct SetPieces {
    static void Register();
};
