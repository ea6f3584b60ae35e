/*
 * Turns pictures from a pack into sprites. A whole picture becomes one sprite, whose pivot, border
 * and overhang may come from the text beside it; a sheet is cut into named parts by places given
 * either in that text or in a JSON that the caller passes in. All parts of a sheet share one
 * texture. A picture that can't be read gives null or an empty result.
 */
#include "game/foundation/assets/SpriteReader.h"

#include "game/foundation/assets/LoaderSprites.h"

namespace {

constexpr std::string_view Standing[] = {"bodies/", "gfx/", "emotes/", "grasses/"};

Texture::Shown WhenShown(std::string_view path) {
    // The pictures of an effect are many. Playing them unpacks each in time.
    if (path.starts_with("gfx/")) return Texture::Shown::Later;
    // Whoever speaks on in another mood would be without a face in between.
    if (path.starts_with("minis-")) return Texture::Shown::AtOnce;
    return Texture::Shown::Soon;
}

Vec2 UsualPivot(std::string_view path) {
    for (const std::string_view folder : Standing) {
        if (path.starts_with(folder)) return {0.5f, 0};
    }
    return {0.5f, 0.5f};
}

// Looks for the text among what the pack finds under the picture's own path. Without one, the
// empty Json sends the callers to their defaults.
Json ReadSideText(const AssetFile& file) {
    for (const AssetFile& other : file.pack->Find(file.Path())) {
        if (other.Ending() == ".sprite") return Json::Parse(other.Read(), other.name);
    }
    return {};
}

std::shared_ptr<Texture> ReadTexture(const AssetFile& file) {
    const Blob bytes = file.Read();
    return bytes ? Loader::DecodeFrame(bytes, file.name, WhenShown(file.Path())) : nullptr;
}

// A place is x, y, width, height and, if given, the pivot. [32, 0, 16, 24] covers the pixels from
// (32, 0) to (48, 24), with the pivot at the centre.
SpritePtr CutOne(const std::shared_ptr<Texture>& texture, std::string_view name, const Json& place) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    sprite->texture = texture;
    const Vec2 corner{place[0].Float(), place[1].Float()};
    sprite->pixels = {corner, corner + Vec2{place[2].Float(), place[3].Float()}};
    sprite->pivot = {place[4].Float(0.5f), place[5].Float(0.5f)};
    return sprite;
}

}  // namespace

SpritePtr SpriteReader::ReadSprite(const AssetFile& file) {
    const std::shared_ptr<Texture> texture = ReadTexture(file);
    if (texture == nullptr) return nullptr;
    // Works on a copy, so that the name, pivot and borders set below don't change the sprite that
    // Sprite::Of returned.
    auto sprite = std::make_shared<Sprite>(*Sprite::Of(texture, UsualPivot(file.name)));
    sprite->name = file.BaseName();
    if (const Json text = ReadSideText(file)) {
        // The usual pivot stays unless the text names another; border and overhang are written in
        // either case.
        if (const Json pivot = text["pivot"]) sprite->pivot = {pivot[0].Float(), pivot[1].Float()};
        const Json border = text["border"];
        sprite->left = border[0].Float();
        sprite->bottom = border[1].Float();
        sprite->right = border[2].Float();
        sprite->top = border[3].Float();
        const Json overhang = text["overhang"];
        sprite->overhang = {{overhang[0].Float(), overhang[1].Float()}, {overhang[2].Float(), overhang[3].Float()}};
    }
    return sprite;
}

std::vector<SpritePtr> SpriteReader::ReadSprites(const AssetFile& file) {
    const Json places = ReadSideText(file)["sprites"];
    // Decoded here only for a sheet, since ReadSprite decodes a plain picture itself. A sheet
    // whose picture fails gives an empty list and isn't tried as a plain picture.
    const std::shared_ptr<Texture> texture = places ? ReadTexture(file) : nullptr;
    std::vector<SpritePtr> sprites;
    if (texture != nullptr) {
        for (const auto& [name, place] : places.Members()) sprites.push_back(CutOne(texture, name, place));
    } else if (SpritePtr sprite = places ? nullptr : ReadSprite(file)) {
        sprites.push_back(std::move(sprite));
    }
    return sprites;
}

SpriteReader::SpriteMap SpriteReader::Cut(const Json& sheet, const AssetFile& beside) {
    SpriteMap sprites;
    if (!sheet) return sprites;
    // Keeps the path up to its last slash: "a/b/sheet" gives "a/b/". Without a slash, rfind
    // returns npos, which wraps to 0 when 1 is added, and the folder is empty.
    const std::string folder(beside.Path().substr(0, beside.Path().rfind('/') + 1));
    const std::string name = folder + sheet["picture"].String();
    const Blob bytes = beside.pack->Files().Read(name);
    const std::shared_ptr<Texture> texture = bytes ? Texture::Decode(bytes, name) : nullptr;
    if (texture == nullptr) return sprites;
    for (const auto& [part, place] : sheet["sprites"].Members()) {
        // If a name comes twice, the first sprite stays.
        sprites.try_emplace(std::string(part), CutOne(texture, part, place));
    }
    return sprites;
}
