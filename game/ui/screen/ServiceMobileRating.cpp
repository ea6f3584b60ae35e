/*
 * Keeps three marks about rating requests in the device's settings and opens the store page.
 * Changes to them are saved at once through Settings::Save. CanAskForRating combines the opened
 * mark with the address from here.
 */
#include "engine/core/Settings.h"
#include "engine/graphics/Screen.h"
#include "game/core/Configuration.h"
#include "game/save/Amounts.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

constexpr std::string_view OpenedKey = "opened_rating_url";
constexpr std::string_view OpeningsKey = "count_booted_ui_data";
constexpr std::string_view AskedKey = "asked_rating_ui_data";

void Remember(std::string_view key) {
    Settings::SetBool(key, true);
    Settings::Save();
}

void Forget(std::string_view key) {
    Settings::Remove(key);
    Settings::Save();
}

}  // namespace

const std::string& ServiceMobile::RatingURL() {
    // Every platform but "mobile-android" gets the Apple address, those that are not phones
    // included.
    return Configuration::PLATFORM == "mobile-android" ? Configuration::URL_GOOGLE_PLAYSTORE
                                                       : Configuration::URL_APPLE_APPSTORE;
}

bool ServiceMobile::HasOpenedRatingURLBefore() {
    return Settings::GetBool(OpenedKey);
}

void ServiceMobile::OpenRatingURL() {
    // Marked before the page opens, so the mark is already saved if the player leaves the game
    // there and does not come back.
    Remember(OpenedKey);
    Screen::OpenUrl(RatingURL());
}

void ServiceMobile::ForgetOpeningOfRatingURL() {
    Forget(OpenedKey);
}

int32_t ServiceMobile::GetTimesBootedUIData() {
    return Settings::GetInt(OpeningsKey);
}

void ServiceMobile::ReportUIDataBoot() {
    Settings::SetInt(OpeningsKey, Amounts::Add(GetTimesBootedUIData(), 1));
    Settings::Save();
}

void ServiceMobile::ForgetTimesBootedUIData() {
    Forget(OpeningsKey);
}

bool ServiceMobile::HasAskedRatingUIData() {
    return Settings::GetBool(AskedKey);
}

void ServiceMobile::ReportAskedRatingUIData() {
    Remember(AskedKey);
}

void ServiceMobile::ForgetAskedRatingUIData() {
    Forget(AskedKey);
}
