/*
 * Turns descriptions of things into records and models their pictures on demand. things_ and
 * drawn_ grow side by side and signs_ holds places in things_, so none of them may be reordered
 * alone. A look is one number that picks both a model and a build. Look keeps its pictures at the
 * density of the book, while LookFromAfar models anew at each call.
 */
#include "tools/places/ThingBook.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "tools/art/MapScale.h"
#include "tools/art/Props.h"
#include "tools/places/Pair.h"
#include "tools/world/ContentSource.h"

namespace {

// Nobody is taller, from the lower edge of his tile.
constexpr float HeightOfPeople = 2 * MapScale::Tile;

// Whoever stands on one of its own front tiles stands before it, with all of his head.
bool IsStoodBefore(const ThingBook::Thing& thing) {
    // "0,0 1,0" has free front tiles, "1,1" alone has none.
    return std::ranges::any_of(Text::Split(thing.free, ' '),
                               [](std::string_view tile) { return tile.ends_with(",0"); });
}

}  // namespace

void ThingBook::LoadParts(ContentSource& source) {
    Props::LoadOutlines(source.ReadText("art/creatures/outlines.json"), "content/art/creatures/outlines.json");
    Props::LoadParts(source.ReadText("places/parts.json"), "content/places/parts.json");
}

ThingBook::ThingBook(const Json& file, float density) : density_(density) {
    for (const auto& [name, text] : file.Members()) {
        Thing thing;
        thing.name = name;
        thing.text = text;
        const std::string_view sign = text["sign"].Text();
        // The first thing with a sign keeps it here, whereas GiveSign replaces what the sign stood
        // for.
        if (!sign.empty()) signs_.try_emplace(sign[0], things_.size());
        thing.wide = text["tiles"][0].Int(1);
        thing.deep = text["tiles"][1].Int(1);
        thing.isBlocked = !text["walkable"].Bool();
        thing.isFlat = text["flat"].Bool();
        thing.free = text["free"].Text();
        thing.foot = PairOf(text["foot"], {MapScale::Tile * static_cast<float>(thing.wide) / 2, 16});
        // People are measured from the edge of the tile but `over` from the foot, hence the
        // difference. An "over" in the text wins against this.
        if (IsStoodBefore(thing)) thing.over = HeightOfPeople - thing.foot.y;
        thing.over = text["over"].Float(thing.over);
        if (thing.isFlat) thing.over = 1e6f;  // nobody passes below it
        thing.shadow = PairOf(text["shadow"], {0, 0});
        thing.shadowShift = PairOf(text["shadowShift"], {4, 2});
        thing.models = std::max<size_t>(text["looks"].Size(), 1);
        thing.looks = thing.models * std::max<size_t>(text["builds"].Size(), 1);
        thing.strays = PairOf(text["strays"], {0, 0});
        thing.sways = text["sways"].Float();
        things_.push_back(std::move(thing));
        auto& looks = drawn_.emplace_back();
        // A once_flag can be neither copied nor moved, so each slot lives on the heap and the
        // vectors can still grow.
        for (size_t i = 0; i < things_.back().looks; i++) looks.push_back(std::make_unique<Drawn>());
    }
}

const ThingBook::Thing* ThingBook::Find(char sign) const {
    const auto found = signs_.find(sign);
    return found == signs_.end() ? nullptr : &things_[found->second];
}

bool ThingBook::GiveSign(std::string_view name, char sign) {
    const Thing* thing = Find(name);
    if (thing) signs_[sign] = static_cast<size_t>(thing - things_.data());
    return thing != nullptr;
}

const ThingBook::Thing* ThingBook::Find(std::string_view name) const {
    for (const Thing& thing : things_) {
        if (thing.name == name) return &thing;
    }
    return nullptr;
}

// Every look comes in every build.
Vec2 ThingBook::BuildOf(const Thing& thing, size_t look) {
    const Json builds = thing.text["builds"];
    // Two models in three builds make six looks: look 3 is model 3 % 2 = 1 in build 3 / 2 % 3 = 1,
    // and looks 0 and 1 share the first build.
    return builds ? PairOf(builds[look / thing.models % builds.Size()]) : Vec2{1, 1};
}

float ThingBook::OverOf(const Thing& thing, size_t look) const {
    // Only a build below 1 changes it: from 40, a height of 0.8 makes 32, while 1.2 leaves 40.
    return thing.over * std::min(BuildOf(thing, look).y, 1.0f);
}

ThingBook::Picture ThingBook::Model(const Thing& thing, size_t look, float density, float pitch) const {
    const Json looks = thing.text["looks"];
    const ThingModel::View view{.density = density, .pitch = pitch, .build = BuildOf(thing, look)};
    return ThingModel::Take(thing.name, thing.text, looks ? looks[look % thing.models] : thing.text["pieces"], view);
}

ThingBook::Picture ThingBook::LookFromAfar(const Thing& thing, size_t look, float size) const {
    constexpr float Pitch = 7;
    return Model(thing, look, size, Pitch);
}

const ThingBook::Picture& ThingBook::Look(const Thing& thing, size_t look) const {
    // The place is worked out from the address, so `thing` must be the book's own record and not a
    // copy. Threads that ask for the same look at once wait until one of them has modelled it.
    Drawn& drawn = *drawn_[static_cast<size_t>(&thing - things_.data())][look % thing.looks];
    std::call_once(drawn.once,
                   [&] { drawn.picture = Model(thing, look % thing.looks, density_, ThingModel::FromAbove); });
    return drawn.picture;
}
