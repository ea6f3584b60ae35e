#pragma once

// How the templates of this room are shown with sample data.
struct UISamples {
    static void Add();
};
