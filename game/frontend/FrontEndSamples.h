#pragma once

// How the screens of this room are shown with sample data.
struct FrontEndSamples {
    static void Add();
};
