#pragma once

#include <functional>
#include <string>

class UIMenuSettings;

// The ways out of the map: back to the last safe place, to the title, to the desk for vouchers, and out of the game.
class SettingsExits {
  public:
    explicit SettingsExits(UIMenuSettings& tab) : tab_(tab) {}

    void AskForCheckpoint();
    void AskForTitle();
    void AskForVouchers();
    void AskForExit();
    // Enters the map anew, where the present game has the hero.
    void EnterMap();

    // Whether this edition has pages and screens of that kind.
    static bool HasCommunityPage();
    static bool HasVouchers();
    static void OpenCommunityPage();

  private:
    void AskToLeave(const std::string& text, std::function<void()> leave);
    void GoToCheckpoint();
    void GoToTitle();
    void GoToVouchers();
    void Leave();  // nothing of the map is heard or seen from here on

    UIMenuSettings& tab_;
};
