/*
 * Turns files of the packs into the assets that the game uses. Sprites, sounds and skeletons first
 * ask ReadAhead for one that is ready under the same path and do the work themselves only when it
 * has none. The other kinds start from the file's JSON text each time.
 */
#include "game/foundation/assets/AssetKinds.h"

#include "engine/core/Log.h"
#include "game/foundation/assets/ParsedSkeletons.h"
#include "game/foundation/assets/ReadAhead.h"
#include "game/foundation/assets/SpriteReader.h"

namespace {

std::string NameOf(const AssetFile& file) {
    return std::string(file.BaseName());
}

Json ReadJson(const AssetFile& file) {
    return Json::Parse(file.Read(), file.name);
}

}  // namespace

SpritePtr AssetKind<Sprite>::Read(const AssetFile& file) {
    if (auto ready = ReadAhead::Find<Sprite>(file.Path())) return ready;
    return SpriteReader::ReadSprite(file);
}

void AssetKind<Sprite>::ReadAll(const AssetFile& file, std::vector<SpritePtr>& into) {
    // Adds to the end of the list and keeps what is already in it.
    for (SpritePtr& sprite : SpriteReader::ReadSprites(file)) into.push_back(std::move(sprite));
}

std::shared_ptr<Sound> AssetKind<Sound>::Read(const AssetFile& file) {
    if (auto ready = ReadAhead::Find<Sound>(file.Path())) return ready;
    return Sound::Create(file.Read(), NameOf(file));
}

LayoutAsset AssetKind<LayoutAsset>::Read(const AssetFile& file) {
    return {NameOf(file), ReadJson(file)};
}

std::shared_ptr<SkeletonData> AssetKind<SkeletonData>::Read(const AssetFile& file) {
    if (auto ready = ReadAhead::Find<SkeletonData>(file.Path())) return ready;
    const Json text = ParsedSkeletons::Take(file);
    if (!text) return nullptr;
    const auto sprites = SpriteReader::Cut(text["sheet"], file);
    // The lookup borrows the local sprites, so it is valid only while Create runs. A name that the
    // sheet lacks gives null.
    return SkeletonData::Create(text, NameOf(file), [&sprites](std::string_view name) {
        const auto found = sprites.find(name);
        return found == sprites.end() ? nullptr : found->second;
    });
}

std::shared_ptr<FontAsset> AssetKind<FontAsset>::Read(const AssetFile& file) {
    const Json text = ReadJson(file);
    if (!text) return nullptr;
    // Keeps the slash: "fonts/a/b.asset" gives "fonts/a/". Without any slash, rfind's npos plus 1
    // wraps to 0 and the folder is empty.
    const std::string folder(file.Path().substr(0, file.Path().rfind('/') + 1));
    // A colour that can't be read becomes the default Color.
    const Color color = Color::FromHex(text["outlineColor"].Text()).value_or(Color());
    const Blob own = file.pack->Files().Read(folder + text["file"].String());
    // A font file in the same folder wins over an installed one and returns before "others" is
    // looked at.
    if (own) return FontAsset::Create(own, NameOf(file), text["outline"].Float(), color, text["number"].Int());
    const auto font =
        FontAsset::Installed(text["file"].Text(), NameOf(file), text["outline"].Float(), color, text["number"].Int());
    // Fallbacks are added in the order of the text; those that aren't installed are passed over.
    for (size_t i = 0; font != nullptr && i < text["others"].Size(); ++i) {
        const std::string name = text["others"][i].String();
        if (auto other = FontAsset::Installed(name, name)) font->AddFallback(std::move(other));
    }
    return font;
}

LookProfile AssetKind<LookProfile>::Read(const AssetFile& file) {
    return {NameOf(file), ReadJson(file)};
}

SkeletonMaterial AssetKind<SkeletonMaterial>::Read(const AssetFile& file) {
    const Json text = ReadJson(file);
    if (!text) return {};
    // Plain needs no Look, so the material then carries null.
    const Look::Kind kind = Look::Named(text["look"].Text());
    return {NameOf(file), kind == Look::Kind::Plain ? nullptr : std::make_shared<Look>(kind)};
}
