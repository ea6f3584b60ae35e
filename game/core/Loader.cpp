/*
 * Both ways in share one parse, which gets the asset's name with its bytes; paths go through
 * `ServiceResources` first.
 */
#include "game/core/Loader.h"

#include "game/core/ServiceResources.h"

Json Loader::JSONFromTextAsset(const TextAsset& text) {
    if (!text) return {};
    Json root = Json::Parse(text.bytes, text.name);
    return root.IsObject() ? root : Json();
}

Json Loader::JSONFromFile(std::string_view path) {
    return JSONFromTextAsset(ServiceResources::LoadAsset<TextAsset>(path));
}
