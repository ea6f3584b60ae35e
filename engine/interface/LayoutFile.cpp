/*
 * Builds layouts with a fresh LayoutBuilder for each call, while the assets are one static object
 * shared by all of them. Build logs the findings and keeps the objects; Check destroys them and
 * returns the findings.
 */
#include "engine/interface/LayoutFile.h"

#include "engine/core/Log.h"
#include "engine/interface/LayoutBuilder.h"

namespace {

LayoutAssets& Known() {
    static LayoutAssets assets;
    return assets;
}

}  // namespace

void LayoutFile::SetAssets(LayoutAssets assets) {
    Known() = std::move(assets);
}

const LayoutAssets& LayoutFile::Assets() {
    return Known();
}

Object* LayoutFile::Build(const Json& layout, std::string_view name, Object* parent) {
    if (!layout) {
        Log::Error("[Layout] There is no layout {}.", name);
        return nullptr;
    }
    LayoutBuilder builder(name);
    Object* root = builder.Build(layout, parent);
    for (const std::string& finding : builder.Reader().TakeFindings()) Log::Error("[Layout] {}", finding);
    // Last of all, when every field is set, unless the root wants to stay off.
    if (root != nullptr && builder.IsOn()) root->SetActive(true);
    return root;
}

std::vector<std::string> LayoutFile::Check(const Json& layout, std::string_view name) {
    LayoutBuilder builder(name);
    if (Object* root = builder.Build(layout, nullptr)) root->DetachAndDestroy();
    return builder.Reader().TakeFindings();
}
