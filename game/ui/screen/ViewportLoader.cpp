/*
 * Chooses a version for a viewport, loads the layout filed under its id and that version, and
 * builds it without a parent.
 */
#include "game/ui/screen/ViewportLoader.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/ServiceResources.h"
#include "game/data/DatabaseResolutions.h"
#include "game/foundation/assets/AssetKinds.h"

namespace {

constexpr std::string_view PhoneVersion = "2.16";

std::string VersionOf(std::string_view name, std::string_view forced) {
    // Comes before the forced version, so on phones a version that a caller asks for has no
    // effect.
    if (Configuration::IsGameplayPlatformMobile()) return std::string(PhoneVersion);
    if (!forced.empty()) return std::string(forced);
    const std::string* version = DatabaseResolutions::GetCurrentProfile().viewports.Find(name);
    return version != nullptr ? *version : "";
}

}  // namespace

Object* ViewportLoader::Create(std::string_view name, std::string_view forcedVersion) {
    // Both the profile lookup and the asset path use this form, so " Harbor " and "harbor" open
    // the same viewport.
    const std::string id = Text::LowerAscii(Text::Trim(name));
    const std::string version = VersionOf(id, forcedVersion);
    const auto layout = ServiceResources::LoadAsset<LayoutAsset>(fmt::format("viewports/{}/{}", id, version));
    Object* viewport = layout ? layout.Build(nullptr) : nullptr;
    if (viewport == nullptr) {
        Log::Error("[ViewportLoader] There is no viewport {} in version \"{}\"", id, version);
        return nullptr;
    }
    viewport->SetName(fmt::format("view::{} ({})", id, version));
    return viewport;
}
