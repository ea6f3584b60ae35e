// How phones of each shape are served: one row a setting, one column a shape. What no row names is the same everywhere.

#include <array>

#include "game/ui/screen/ServiceMobile.h"

namespace {

using Profile = ServiceMobile::ResolutionProfile;

// Width divided by height, in rising order. The index into this list is the "shape" used below,
// and every row has its values in the same columns. A new ratio therefore needs a value in each
// row and in both arrow lists: a row left short still compiles, and its last columns become zero.
constexpr std::array<double, 11> Ratios{1.33, 1.42, 1.5, 1.6, 1.65, 1.77, 2, 2.05, 2.11, 2.16, 2.22};

// Pairs a member of the profile with its value for each shape. The member's type has to be Value,
// which is why the settings are split into several tables by type.
template <class Value>
struct Row {
    Value Profile::*setting;
    std::array<Value, Ratios.size()> values;
};

// clang-format off
constexpr Row<float> Scales[] = {
    {&Profile::mapScale, {0.95f, 1, 1, 0.85f, 1, 1, 1.06f, 1.08f, 1.18f, 1.23f, 1.23f}},
    {&Profile::pictureScale, {1, 1, 1, 1, 1, 1, 1, 1.03f, 1.08f, 1.1f, 1.115f}},
    {&Profile::titleBackgroundScale, {1, 1, 1, 1, 1, 1, 1.15f, 1.16f, 1.18f, 1.23f, 1.25f}},
    {&Profile::battleScale, {1, 1, 1, 1, 1, 1, 1.08f, 1.1f, 1.15f, 1.15f, 1.18f}},
    {&Profile::creationSceneScale, {0.91f, 0.91f, 0.91f, 0.91f, 0.91f, 1, 1.05f, 1.05f, 1.06f, 1.1f, 1.12f}},
    {&Profile::zurovBattleSceneScale, {1, 1, 1, 1, 1, -1, 1.15f, 1.2f, 1.2f, 1.23f, 1.28f}},
    {&Profile::worldmapScale, {1, 1, 1, 1, 1, 1, 1.2f, 1.2f, 1.2f, 1.2f, 1.25f}},
    {&Profile::worldmapViewportYMultiplier, {1, 1, 1, 1, 1, 1, 1.8f, 1.8f, 1.8f, 1.8f, 2}},
    {&Profile::palmayaShipSceneScale, {1.34f, 1.25f, 1.18f, 1.12f, 1.07f, -1, 1.18f, 1.18f, 1.2f, 1.23f, 1.25f}},
    {&Profile::numberGuessingSceneScale, {0.75f, 0.75f, 0.75f, 0.75f, 0.75f, -1, 0.8f, 0.8f, 0.8f, 0.8f, 0.8f}},
    {&Profile::zurovAirshipBattleScale, {0.9f, 0.9f, 0.9f, 0.9f, 0.9f, -1, 1.05f, 1.05f, 1.1f, 1.1f, 1.1f}},
    {&Profile::zurovAirshipHitScale, {1.3f, 1.3f, 1.3f, 1.3f, 1.3f, -1, 1.05f, 1.05f, 1.05f, 1.05f, 1.05f}},
    {&Profile::settingsOSASlotIconScaleMultiplier, {2.3f, 2.3f, 2.3f, 2.3f, 2.3f, 1, 1, 1, 1, 1, 1}},
    {&Profile::battleTransitionScale, {2, 2, 2, 2, 2, 1, 1.2f, 1.2f, 1.2f, 1.23f, 1.26f}},
    {&Profile::evolutionSceneScale, {1.36f, 1.23f, 1.17f, 1.1f, 1.1f, -1, 1.14f, 1.18f, 1.2f, 1.26f, 1.26f}},
    {&Profile::evolutionSceneMonsterYOverride, {400, 340, 300, 250, 250, -1, 200, 200, 200, 200, 200}},
    {&Profile::postCaptureRightPanelsScaleOverride, {1.3f, 1.25f, 1.18f, 1.11f, 1.07f, -1, -1, -1, -1, -1, -1}},
    {&Profile::prologueScale, {1, 1, 1, 1, 1, 1, 1.06f, 1.08f, 1.11f, 1.14f, 1.23f}},
    {&Profile::shopCanvasScalingRatio, {0.2f, 0.3f, 0.32f, 0.32f, 0.32f, 1, 1, 1, 1, 1, 1}},
    {&Profile::menuDatabaseSorterScale, {1.1f, 1.1f, 1, 1, 1, 1, 1.05f, 1.05f, 1.05f, 1, 1.1f}},
    {&Profile::skyfallScale, {0.8f, 0.8f, 0.85f, 0.9f, 0.9f, 1, 1.13f, 1.13f, 1.15f, 1.15f, 1.2f}},
    {&Profile::skyfallBGScale, {1, 1, 1, 1, 1, 1, 1.2f, 1.25f, 1.3f, 1.38f, 1.45f}},
};

// The two rows belong together: in each column, width divided by height comes within about a
// hundredth of the ratio above. 2048 / 1536 is 1.33, and 2400 / 1080 is 2.22.
constexpr Row<double> Sizes[] = {
    {&Profile::baseWidth, {2048, 2560, 2560, 1920, 1440, 1920, 2160, 2960, 2280, 2436, 2400}},
    {&Profile::baseHeight, {1536, 1800, 1700, 1200, 869, 1080, 1080, 1440, 1080, 1125, 1080}},
};

// Whole numbers, stored just as written. A -1 is passed on like any other value, so it is for the
// readers of the profile to treat it specially.
constexpr Row<int32_t> Places[] = {
    {&Profile::settingsOSAWidthOverride, {550, 550, 550, 550, 550, -1, -1, -1, -1, -1, -1}},
    {&Profile::settingsOSASlotHeightOverride, {90, 90, 90, 90, 90, -1, -1, -1, -1, -1, -1}},
    {&Profile::creationCharacterSelectionWindowXPosition, {250, 270, 290, 330, 360, 350, 505, 505, 505, 505, 505}},
    {&Profile::contextMenuOSAButtonWidthWhenRightPlacement, {450, 450, 450, 450, 450, 450, 450, 450, 450, 450, 450}},
    {&Profile::contextMenuOSAButtonXWhenRightPlacement, {-50, -50, -50, -50, -50, -50, -50, -50, -50, -50, -50}},
    {&Profile::battleSkillsBackButtonVerticalPadding, {-570, -480, -400, -330, -280, -210, -170, -165, -150, -145, -140}},
};

// The additional braces open the array inside std::array; they are needed because the elements are
// braced pairs themselves.
constexpr Row<Vec2> Points[] = {
    {&Profile::battleSideWindowsOffset, {{{0, 0}, {0, 0}, {0, 0}, {-60, 0}, {-60, 0}, {0, 0}, {70, 0}, {100, 0}, {200, 0}, {150, 0}, {200, 0}}}},
    {&Profile::shopCoinsBoxPosition, {{{-280, -120}, {-300, -120}, {-300, -120}, {-310, -120}, {-330, -120}, {-300, -120}, {-300, -120}, {-300, -120}, {-300, -120}, {-450, -120}, {-300, -120}}}},
    {&Profile::postBattleCoinsBoxPosition, {{{100, -450}, {100, -430}, {-400, 460}, {-400, 460}, {-900, 350}, {-1000, 350}, {-700, -320}, {-700, -320}, {-700, -320}, {-700, -320}, {-700, -320}}}},
    {&Profile::learningCoinsBoxPosition, {{{-360, -150}, {-360, -130}, {-360, -100}, {-360, -90}, {-360, -75}, {-360, -65}, {0, -270}, {0, -300}, {-10, -270}, {-20, -280}, {-20, -300}}}},
    {&Profile::skyfallPosition, {{{-20, -40}, {0, 0}, {0, 0}, {-100, -30}, {0, 50}, {0, 50}, {40, 50}, {40, 50}, {150, 150}, {150, 150}, {130, 150}}}},
    {&Profile::tutorialCaptureLumotrapExplanationWindowPositionOverride, {{{405, 1250}, {405, 1185}, {405, 1150}, {405, 1060}, {405, 1040}, {0, 0}, {150, 210}, {220, 210}, {220, 210}, {220, 210}, {220, 210}}}},
};

// Where the lesson on capturing points at the list of skills and at the traps.
constexpr std::array<Vec2, Ratios.size()> SkillArrows{{
    {700, 370}, {700, 370}, {700, 370}, {700, 370}, {700, 370}, {}, {820, 360}, {850, 360}, {870, 360}, {900, 360}, {940, 360}}};
// Unlike the list before it, this one has a point for every shape, so its arrow is always set.
constexpr std::array<Vec2, Ratios.size()> TrapArrows{{
    {-380, 475}, {-380, 435}, {-380, 390}, {-380, 355}, {-380, 335}, {-380, 295}, {-380, 300}, {-380, 295}, {-380, 300}, {-380, 300}, {-380, 295}}};
// clang-format on

constexpr size_t TabletShapes = 2;
// Both limits count columns from the left, not ratios. Shapes 0 and 1 (1.33 and 1.42) use the
// tablet viewports, and shapes 0 to 3 (up to 1.6) are square; 1.65 is not. A column inserted among
// the first four shifts these borders.
constexpr size_t SquareShapes = 4;

// Works for tables of any value type, since each row knows which member it writes.
template <class Rows>
void Apply(const Rows& rows, size_t shape, Profile& profile) {
    // For shape 6, the ratio 2, the row of mapScale writes 1.06 into profile.mapScale.
    for (const auto& row : rows) profile.*row.setting = row.values[shape];
}

// Builds the whole profile for one column. It starts from the defaults of the type, so a setting
// without a row keeps its default.
Profile Make(size_t shape) {
    Profile profile;
    Apply(Scales, shape, profile);
    Apply(Sizes, shape, profile);
    Apply(Places, shape, profile);
    Apply(Points, shape, profile);
    profile.worldmapUseTabletViewports = shape < TabletShapes;
    // The tag is what a "match" setting in a layout can ask for; the wider shapes keep the default
    // tags.
    if (shape < SquareShapes) profile.tags = {"square"};
    // An empty point means no arrow: at 1.77 the entry "skill" is left out altogether instead of
    // pointing at the origin, so readers must expect that it can be absent.
    if (SkillArrows[shape] != Vec2{}) profile.tutorialCaptureArrows["skill"] = SkillArrows[shape];
    profile.tutorialCaptureArrows["traps"] = TrapArrows[shape];
    return profile;
}

}  // namespace

// In spite of its name, it gives the complete profile for each ratio and not the map's scale
// alone.
const std::map<double, Profile>& ServiceMobile::AspectRatioToMapScale() {
    // Built at the first call and kept until the program ends, so references into the map stay
    // valid and later calls cost next to nothing.
    static const std::map<double, Profile> profiles = [] {
        std::map<double, Profile> made;
        // The keys are the rounded ratios from the list. A ratio computed from a real screen
        // seldom equals one, as 1920 / 1080 is 1.777... and not 1.77, so a lookup has to search
        // for a neighbouring key and not for an exact match.
        for (size_t shape = 0; shape < Ratios.size(); ++shape) made[Ratios[shape]] = Make(shape);
        return made;
    }();
    return profiles;
}
