#pragma once

// How the templates of this room are shown with sample data: dialogs and menus, widgets, and the rows of all lists.
struct Samples {
    static void AddDialogs();
    static void AddWidgets();
    static void AddLists();
};
