#pragma once

#include <array>
#include <string_view>
#include <utility>
#include <vector>

#include "game/core/AssetPack.h"
#include "game/core/TextAsset.h"

// How one kind of asset is found and read. Pictures, sounds and layouts have theirs in the libraries that know them:
//
//     using Handle = ...;                                  what callers hold; false when there is nothing
//     static constexpr std::string_view Name;              for log lines
//     static constexpr std::array Endings{".png", ""};     tried in this order
//     static Handle Read(const AssetFile& file);
//     static void ReadAll(const AssetFile& file, std::vector<Handle>& into);   where one file holds several
template <class T>
struct AssetKind;

template <>
struct AssetKind<TextAsset> {
    using Handle = TextAsset;
    static constexpr std::string_view Name = "TextAsset";
    static constexpr std::array<std::string_view, 4> Endings{".bytes", ".txt", ".json", ""};
    static Handle Read(const AssetFile& file) { return {std::string(file.BaseName()), file.Read()}; }
};

template <class T>
using AssetHandle = typename AssetKind<T>::Handle;

// Everything that a file holds of one kind.
template <class T>
void ReadAllAssets(const AssetFile& file, std::vector<AssetHandle<T>>& into) {
    if constexpr (requires { AssetKind<T>::ReadAll(file, into); }) {
        AssetKind<T>::ReadAll(file, into);
    } else if (auto asset = AssetKind<T>::Read(file)) {
        into.push_back(std::move(asset));
    }
}
