#pragma once

#include <cstdint>
#include <functional>
#include <string>

class UIMenuSettings;

// The languages to choose from. A chosen one is there at once, on every screen.
class SettingsLanguages {
  public:
    explicit SettingsLanguages(UIMenuSettings& tab) : tab_(tab) {}

    void Open();
    void Update();
    int32_t languageCursorIndex = 0;

  private:
    void InitializeOSA_Languages(std::function<void()> ready);
    void RefreshLanguageSelection();
    void RefreshLanguageCursor();
    bool TakeTap();
    bool MoveCursor();
    void MoveCursorTo(int32_t row);
    void Pick();
    void Finish(const std::string& language);
    void Close();

    UIMenuSettings& tab_;
    bool initializedOSA_Languages_ = false;
};
