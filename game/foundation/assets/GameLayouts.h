#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Sprite.h"

class AssetPack;
class ReadAhead;

// Joins the engine's layout files with the game: where they find their pictures, sounds, fonts, texts and each other.
// Names without a folder are those of the interface: the picture "panel" is "ui/panel" of the base tree, the sound
// "p1-ui-select" a common one, the font "naked" or "stroke" that of the present language. With a folder they are paths
// of the packs, such as "previews/zirezu".
class GameLayouts {
  public:
    static void Provide();
    // What a layout gets for that name; none when there is no such picture.
    static SpritePtr Picture(std::string_view name);
    // Builds the scene of that name; false when there is none.
    static bool BuildScene(std::string_view name);
    static bool HasScene(std::string_view name);
    // What can't be read in a folder of scenes or screens. One that isn't there when it is needed would be the game's
    // end.
    static std::vector<std::string> FindDamaged(const AssetPack& pack, std::string_view folder);
    // What is wrong with the screens: unbound fields, unknown keys, missing pictures and texts. Pieces in folders may
    // fill the fields of whoever uses them, so they are looked at there.
    static std::vector<std::string> FindFaults();
    // Has workers read the music and the pictures of the interface that a template and its parts name, unless they
    // were shown before.
    static void Prefetch(std::string_view name, ReadAhead& into);
};
