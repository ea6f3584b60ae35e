/*
 * Reads the screen profiles from the "resolution" table and picks one by the width of the screen
 * divided by its height. GetCurrentProfile reads the table itself if that hasn't happened yet,
 * then keeps a pointer to its choice until the table is read again.
 */
#include "game/data/DatabaseResolutions.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/core/Numbers.h"
#include "engine/core/Vec2.h"
#include "game/core/GameWindow.h"
#include "game/core/TableFile.h"

namespace {

constexpr Vec2 UsualScreen{1920, 1080};
constexpr float Tolerance = 0.1f;

std::vector<DatabaseResolutions::Profile> profiles;
bool initialized = false;
const DatabaseResolutions::Profile* cachedProfile = nullptr;
std::optional<float> ratio;  // of the screen when it was first asked for

const DatabaseResolutions::Profile& Choose() {
    static const DatabaseResolutions::Profile none;
    // Measured once and kept even when Initialize runs again, so a new window shape doesn't change
    // the choice.
    if (!ratio) {
        const Vec2 size = GameWindow::link->size();
        ratio = size.y > 0 ? size.x / size.y : UsualScreen.x / UsualScreen.y;
    }
    const auto fits = [](const DatabaseResolutions::Profile& profile) {
        // A screen of 1920 by 1080 has about 1.778, so a profile of 1.7 fits and one of 1.6
        // doesn't.
        return std::abs(profile.ratio - *ratio) <= Tolerance;
    };
    const auto found = std::ranges::find_if(profiles, fits);
    if (found != profiles.end()) return *found;
    // Without a fit the first profile serves. With no profiles at all, the blank static one keeps
    // the returned reference valid.
    return profiles.empty() ? none : profiles.front();
}

}  // namespace

const std::vector<DatabaseResolutions::Profile>& DatabaseResolutions::data = profiles;

void DatabaseResolutions::Initialize() {
    profiles.clear();
    for (const Json& value : TableFile::ReadArray("resolution")) {
        if (value.IsObject()) profiles.emplace_back(value);
    }
    initialized = true;
    // The old pointer led into the vector that was just refilled.
    cachedProfile = nullptr;
}

const DatabaseResolutions::Profile& DatabaseResolutions::GetCurrentProfile() {
    if (!initialized) Initialize();
    if (cachedProfile == nullptr) cachedProfile = &Choose();
    return *cachedProfile;
}

DatabaseResolutions::Profile::Profile(const Json& json)
    : name(json["name"].Text()), ratio(Numbers::FloatOr(json["ratio"].Text())) {
    for (const auto& [key, value] : json["elements"].Members()) elements.Add(key, value);
    for (const auto& [key, value] : json["special_values"].Members()) specialValues.Add(key, value);
    for (const auto& [key, value] : json["viewports"].Members()) viewports.Add(key, value.Text());
}
