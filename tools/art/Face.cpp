/*
 * Translates the traits, measures and colours of a recipe into the markings of a face. PaintFace
 * adds cheeks if the recipe has them, then one eye, two or none, and last a mouth. MakeEye fills
 * in all of an eye except its direction, which PaintFace sets, and InkOf gives eyes and mouth the
 * same dark colour. What the recipe leaves open falls back to a default, so a face comes out even
 * without any of these traits.
 */
#include "tools/art/Face.h"

#include <array>
#include <utility>

#include "tools/art/Markings.h"

namespace {

using Eye = Markings::Eye;
using Mouth = Markings::Mouth;

// Compares the names one by one; one that is not in the table gives `otherwise` and no error, so a
// misspelt kind shows up only in the picture.
template <class Kind, size_t Count>
Kind Named(const std::array<std::pair<std::string_view, Kind>, Count>& names, std::string_view name, Kind otherwise) {
    for (const auto& [known, kind] : names) {
        if (known == name) return kind;
    }
    return otherwise;
}

// The count is written out, so a new row needs it raised as well, or the table will not compile.
constexpr std::array<std::pair<std::string_view, Eye::Kind>, 12> EyeKinds{{{"bright", Eye::Kind::Bright},
                                                                           {"bean", Eye::Kind::Bean},
                                                                           {"glow", Eye::Kind::Glow},
                                                                           {"closed", Eye::Kind::Closed},
                                                                           {"happy", Eye::Kind::Happy},
                                                                           {"ring", Eye::Kind::Ring},
                                                                           {"bead", Eye::Kind::Bead},
                                                                           {"slit", Eye::Kind::Slit},
                                                                           {"bar", Eye::Kind::Bar},
                                                                           {"star", Eye::Kind::Star},
                                                                           {"pie", Eye::Kind::Pie},
                                                                           {"swirl", Eye::Kind::Swirl}}};
constexpr std::array<std::pair<std::string_view, Mouth::Kind>, 9> MouthKinds{{{"smile", Mouth::Kind::Smile},
                                                                              {"cat", Mouth::Kind::Cat},
                                                                              {"line", Mouth::Kind::Line},
                                                                              {"open", Mouth::Kind::Open},
                                                                              {"fangs", Mouth::Kind::Fangs},
                                                                              {"grin", Mouth::Kind::Grin},
                                                                              {"frown", Mouth::Kind::Frown},
                                                                              {"dot", Mouth::Kind::Dot},
                                                                              {"none", Mouth::Kind::None}}};

// Without an ink of its own, a recipe gets its dark colour, deepened to 0.35 and mixed with a
// fixed dark violet, so the lines still suit the body.
Rgb InkOf(const Recipe& recipe) {
    return recipe.HasColor("ink") ? recipe.Color("ink") : Mix(recipe.Color("dark") * 0.35f, Rgb::Of(0x221a30), 0.6f);
}

Eye MakeEye(const Recipe& recipe, const Recipe::Trait* trait) {
    // The young have the larger eyes.
    const float size = recipe.Measure("eyesize") * (1.14f - 0.24f * recipe.Growth());
    Eye eye;
    eye.kind = Named(EyeKinds, trait ? trait->kind : "", Eye::Kind::Bean);
    eye.pitch = recipe.Measure("eyeup", 2);
    eye.width = 0.245f * size;
    eye.height = 0.32f * size * recipe.Measure("eyetall");
    eye.lid = recipe.Measure("lid", 1);
    eye.slant = recipe.Measure("slant", 0);
    eye.iris = recipe.Color("eye");
    eye.dark = InkOf(recipe);
    // Otherwise the eye keeps the white that Markings::Eye starts with.
    if (recipe.HasColor("white")) eye.white = recipe.Color("white");
    return eye;
}

}  // namespace

std::vector<Sculpture::Marking> PaintFace(const Recipe& recipe) {
    std::vector<Sculpture::Marking> face;
    if (recipe.Find("cheeks")) {
        const Rgb color =
            recipe.HasColor("cheek") ? recipe.Color("cheek") : Mix(recipe.Color("coat"), Rgb::Of(0xff6f7d), 0.6f);
        for (const float side : {-1.0f, 1.0f}) face.push_back(Markings::Patch(side * 46, -20, 0.15f, 0.11f, color));
    }
    const auto* single = recipe.Find("eye");
    // A single eye goes before a pair: if a recipe has both traits, "eyes" is ignored. With
    // neither, the pointer is null and MakeEye takes the bean.
    Eye eye = MakeEye(recipe, single ? single : recipe.Find("eyes"));
    if (single) {
        // In the middle of the face and half as large again as one of a pair, before the size of
        // the trait is applied.
        eye.yaw = 0;
        eye.width *= 1.5f * single->size;
        eye.height *= 1.5f * single->size;
        face.push_back(Markings::Look(eye));
    } else if (!recipe.Is("eyes", "none")) {
        for (const float side : {-1.0f, 1.0f}) {
            // The same eye is used twice and only its yaw changes sign, so both sides agree in all
            // else.
            eye.yaw = side * recipe.Measure("eyegap", 27);
            face.push_back(Markings::Look(eye));
        }
    }
    Mouth mouth;
    const auto* trait = recipe.Find("mouth");
    mouth.kind = Named(MouthKinds, trait ? trait->kind : "", Mouth::Kind::Smile);
    // The recipe measures downward from the middle of the face while pitch counts upward, hence
    // the sign: 26 becomes -26.
    mouth.pitch = -recipe.Measure("mouthdown", 26);
    mouth.width = 0.17f * recipe.Measure("mouthsize") * (trait ? trait->size : 1);
    mouth.line = InkOf(recipe);
    // Added for each kind, None included, so a face has a mouth marking in any case.
    face.push_back(Markings::Speak(mouth));
    return face;
}
