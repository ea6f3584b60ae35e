#pragma once

// How the settings and their panels are shown with sample data.
struct SettingsSamples {
    static void Add();
};
