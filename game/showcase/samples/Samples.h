#pragma once

// How templates are shown with sample data, one source file for each family of screens.
struct Samples {
    static void AddDialogs();
    static void AddBattles();
    static void AddWidgets();
    static void AddLists();
    static void AddShops();
    static void AddMenuPages();
    static void AddOlder();
    static void AddOverworld();
    static void AddResults();
    static void AddSetPieces();
    static void AddFrontEnd();
    static void AddSettings();
    static void AddOnline();
};
