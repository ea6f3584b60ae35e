/*
 * Writes what moves on a map, each kind as one looping skeleton animation with its own sheet of
 * pictures. Write goes through the kinds: Places finds where they are, Pictures gathers what they
 * look like, and Body turns both into JSON, with Track starting each place at its own phase of a
 * common round. A place's `picture` is an index into the list from Pictures, tied to it by the
 * names p0, p1 and so on. At the end come a catalog of the skeletons and one container file for
 * each layer, which refers to them by their position in the catalog.
 */
#include "tools/places/MapLife.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>

#include "engine/core/Digest.h"
#include "engine/core/Numbers.h"
#include "tools/art/MapScale.h"
#include "tools/places/Noise.h"
#include "tools/places/Pair.h"
#include "tools/places/SvgPicture.h"

namespace {

// One step of the hundredths to which times are rounded; a shorter gap could vanish.
constexpr float Blink = 0.01f;  // seconds from the end of a round to the next
constexpr const char* Layers[] = {"prebottom", "bottom", "pretop", "top"};
constexpr float Reach = 28;  // of a wave, from its middle to either side

std::string NameOf(const std::string& map, const std::string& kind) {
    return fmt::format("map-{}-{}", map, kind);
}

// The keys of one change of a kind, [part of the round, values...], which everybody goes through from where he began.
class Track {
  public:
    Track(const Json& keys, size_t values) : keys_(keys), values_(values) {}

    using Value = std::vector<float>;
    // Turns the round so that it begins at `phase`: from there to its end, a jump back to 0, then
    // on to `phase` again. With 4 seconds and a phase of 0.75 the end comes at 1 s, a key at 0.9
    // is written at 0.6 s and one at 0.25 at 2 s. First and last value are the same, so the loop
    // has no seam.
    void Write(JsonWriter& out, float phase, float seconds,
               const std::function<void(JsonWriter&, Value)>& write) const {
        const auto key = [&](float time, float part, const char* pace) {
            out.BeginArray().Value(Numbers::ToHundredths(time));
            write(out, At(part));
            out.Value(pace).EndArray();
        };
        out.BeginArray();
        key(0, phase, "linear");
        for (const Json& one : keys_) {
            if (const float part = one[0].Float(); part > phase && part < 1)
                key((part - phase) * seconds, part, "linear");
        }
        const float turn = (1 - phase) * seconds;
        key(turn, 1, "linear");
        // With phase 0 the round is already complete. The same goes for a phase so small that no
        // time is left after the jump.
        if (phase > 0 && turn + Blink < seconds) {
            key(turn + Blink, 0, "hold");
            for (const Json& one : keys_) {
                const float part = one[0].Float();
                // Keeps a very early key behind the jump: in 4 seconds a part of 0.001 would come
                // 0.004 s after the turn, before the jump's own 0.01, and is moved to 0.02.
                if (part > 0 && part < phase) key(turn + std::max(part * seconds, 2 * Blink), part, "linear");
            }
            key(seconds, phase, "linear");
        }
        out.EndArray();
    }

  private:
    // The values at a part of the round, in a straight line between the keys around it. The keys
    // have to be sorted by part, and there must be at least one.
    Value At(float part) const {
        Value value(values_);
        size_t next = 0;
        while (next < keys_.Size() && keys_[next][0].Float() <= part) next++;
        // Before the first key and after the last both are the same key, so its values hold there.
        const Json before = keys_[next == 0 ? 0 : next - 1], after = keys_[std::min(next, keys_.Size() - 1)];
        const float from = before[0].Float(), to = after[0].Float();
        // Also guards against dividing by zero where both keys have one part. Between [0, 10] and
        // [0.5, 20] a part of 0.25 is half the way and gives 15.
        const float way = to > from ? (part - from) / (to - from) : 0;
        for (size_t i = 0; i < values_; i++) {
            value[i] = before[i + 1].Float() + (after[i + 1].Float() - before[i + 1].Float()) * way;
        }
        return value;
    }

    const Json keys_;
    size_t values_;
};

// Wings that open and close all the time.
void WriteFlaps(JsonWriter& out, float flap, float seconds) {
    // Whole flaps only, two halves each, so that the loop ends as open as it began. 4 seconds with
    // flaps of 0.3 give 13 of them, 26 halves of about 0.15 s. A flap longer than the round still
    // gives one.
    const int count = std::max(1, static_cast<int>(seconds / flap)) * 2;
    out.BeginArray();
    for (int i = 0; i <= count; i++) {
        const float time = seconds * static_cast<float>(i) / static_cast<float>(count);
        out.BeginArray().Value(Numbers::ToHundredths(time)).Value(i % 2 ? 0.25 : 1.0).Value(1.0).EndArray();
    }
    // The object closed here was opened by the caller, along with the key for this array.
    out.EndArray().EndObject();
}

// Writes into an object that the caller has opened, and leaves it open for what else belongs
// there.
void WriteNode(JsonWriter& out, const std::string& name, Vec2 size) {
    out.Key("name").Value(name).Key("rtdata").BeginArray();
    const float numbers[] = {0, 0, 0, 0, 0, 0, 1, 1, 0, 0, 0, 0, size.x, size.y, size.x, size.y, 0};
    for (const float number : numbers) out.Value(Numbers::ToHundredths(number));
    out.EndArray();
}

}  // namespace

MapPainter::Movers MapLife::Movers(const Json& kinds) {
    MapPainter::Movers movers;
    for (const auto& [name, kind] : kinds.Members()) {
        if (kind.Has("instead")) movers.things.insert(kind["instead"].String());
        // One kind that takes the crowns is enough.
        movers.crowns = movers.crowns || kind["crowns"].Bool();
    }
    return movers;
}

// The order is fixed: looks of the thing, crowns, then named drawings. Places uses a crown's
// picture number as an index into this list as it is, so a kind with crowns must not bring looks
// of a thing before them.
std::vector<SpriteSheet::Sprite> MapLife::Pictures(const Json& kind, const MapPainter& painter) const {
    std::vector<SpriteSheet::Sprite> pictures;
    const auto add = [&](int width, int height, std::vector<uint32_t> pixels, Vec2 pivot) {
        pictures.push_back({fmt::format("p{}", pictures.size()), width, height, std::move(pixels), pivot});
    };
    const auto addShot = [&](const ThingBook::Picture& shot) {
        const Vec2 size{static_cast<float>(shot.width), static_cast<float>(shot.height)};
        // The pivot is a share of the picture's size, while the corner is in units and the size in
        // pixels. At a density of 2 a corner at -32 in a picture 128 wide gives 64 / 128, its
        // middle.
        add(shot.width, shot.height, shot.pixels,
            {-shot.corner.x * MapScale::Density / size.x, -shot.corner.y * MapScale::Density / size.y});
    };
    // "instead" goes before "thing". A name that the book doesn't know adds nothing here; if the
    // list stays empty, Write reports it.
    const std::string_view thingName = kind.Has("instead") ? kind["instead"].Text() : kind["thing"].Text();
    if (const auto* thing = things_.Find(thingName)) {
        for (size_t look = 0; look < thing->looks; look++) addShot(things_.Look(*thing, look));
    }
    if (kind["crowns"].Bool()) std::ranges::for_each(painter.CrownPictures(), addShot);
    for (const Json& name : kind["pictures"]) {
        const SvgPicture drawing(details_(name.String()), "content/places/details/" + name.String() + ".svg");
        const Vec2 size = drawing.Size();
        Paper paper(static_cast<int>(size.x), static_cast<int>(size.y), MapScale::Density);
        drawing.Draw(paper, {}, size);
        add(paper.PixelWidth(), paper.PixelHeight(), paper.Pixels(), PairOf(kind["pivot"], {0.5f, 0.5f}));
    }
    return pictures;
}

// `pictures` must not be 0, as it divides a hash. It decides which picture a place gets, but not
// how many places there are. The same seed gives the same places again.
std::vector<MapLife::Place> MapLife::Places(const Json& kind, size_t pictures, const MapPainter& painter, int seed) {
    std::vector<Place> places;
    const Vec2 sizes = PairOf(kind["size"], {1, 1});
    const int count = kind["count"].Int(1);
    const auto add = [&](Vec2 at) {
        const int number = static_cast<int>(places.size());
        // In a wave the phase falls to the right and upwards, so a place 450 units farther right
        // does the same half a round later. Otherwise it is scattered.
        const float phase = kind["wave"].Bool() ? 100 - at.x / 900 - at.y / 2600 : Noise::At(number, 0, seed);
        for (int i = 0; i < count; i++) {
            // Spreads the copies at one spot evenly over the round: three with a phase of 0.8 get
            // 0.8, 0.13 and 0.47. Taking off the floor keeps it from 0 to below 1.
            const float own = phase + static_cast<float>(i) / static_cast<float>(count);
            places.push_back({at, own - std::floor(own), sizes.x + (sizes.y - sizes.x) * Noise::At(number, i + 1, seed),
                              Noise::Hash(number, i, seed + 7) % pictures});
        }
    };
    if (kind["crowns"].Bool()) {
        for (const auto& crown : painter.Crowns()) {
            add(crown.at);
            // Replaces the scattered picture in the last place added, so kinds with crowns rely on
            // a count of 1.
            places.back().picture = crown.picture;
            places.back().strength = crown.sways;
        }
    }
    if (kind.Has("instead")) {
        for (const Vec2 foot : painter.FeetOf(kind["instead"].Text())) add(foot);
    }
    for (const auto& [thing, points] : kind["by"].Members()) {
        for (const Vec2 foot : painter.FeetOf(thing)) {
            for (const Json& point : points) {
                const Vec2 place = foot + PairOf(point, {});
                // Points beside a thing are dropped for "pretop" when the painter says they are
                // hidden; other layers keep them.
                if (kind["layer"].Text() != "pretop" || !painter.IsHidden(place, foot)) add(place);
            }
        }
    }
    if (kind.Has("over")) {
        // Borrows the scattering of ground details, with wider fallbacks than Detail's own, such
        // as 200 units of spacing instead of 64.
        GroundBook::Detail detail;
        detail.spacing = kind["spacing"].Float(200);
        detail.share = kind["share"].Float(0.5f);
        detail.from = kind["from"].Float(20);
        detail.clear = kind["clear"].Float(7);
        // What lies on the ground would else run across a ship.
        const auto isFree = [&painter, isBelow = !kind.Has("layer")](Vec2 place) {
            // Looks at the middle and at both ends of a wave. A kind that names a layer, whichever
            // it is, skips this.
            return !isBelow || std::ranges::none_of(std::array{-Reach, 0.0f, Reach}, [&](float aside) {
                return painter.IsHidden(place + Vec2{aside, 0}, painter.Size());
            });
        };
        for (const Vec2 place : painter.PlacesOn(kind["over"].Text(), detail, seed)) {
            if (isFree(place)) add(place);
        }
    }
    return places;
}

// Bones hang in a chain: "map", a still one at the place, b for the changes and, with flaps, w
// below it. Flapping thus has a scale of its own and doesn't clash with a "scale" of the kind.
std::string MapLife::Body(const Json& kind, const std::vector<Place>& places, const std::string& name,
                          SpriteSheet& sheet) {
    const float seconds = kind["seconds"].Float(4);
    const bool hasWings = kind.Has("flaps");
    JsonWriter out;
    out.BeginObject().Key("bones").BeginObject();
    // A body's units are small.
    out.Key("map").BeginObject().Key("scale").Value(100).EndObject();
    for (size_t i = 0; i < places.size(); i++) {
        // The place itself stands still; what it carries moves and stretches from there.
        out.Key(fmt::format("a{}", i)).BeginObject().Key("parent").Value("map").Key("at").BeginArray();
        out.Value(Numbers::ToHundredths(places[i].at.x))
            .Value(Numbers::ToHundredths(places[i].at.y))
            .EndArray()
            .EndObject();
        out.Key(fmt::format("b{}", i)).BeginObject().Key("parent").Value(fmt::format("a{}", i));
        // Pictures have Density pixels to a unit, so this brings them back to units: a size of 1
        // at a density of 2 becomes 0.5.
        out.Key("scale").Value(Numbers::ToHundredths(places[i].size / MapScale::Density)).EndObject();
        if (hasWings)
            out.Key(fmt::format("w{}", i)).BeginObject().Key("parent").Value(fmt::format("b{}", i)).EndObject();
    }
    out.EndObject().Key("slots").BeginArray();
    for (size_t i = 0; i < places.size(); i++) {
        // The slot keeps its name b even when it hangs on the w bone.
        out.BeginObject().Key("name").Value(fmt::format("b{}", i));
        out.Key("bone").Value(fmt::format("{}{}", hasWings ? 'w' : 'b', i));
        out.Key("picture").Value(fmt::format("p{}", places[i].picture)).EndObject();
    }
    out.EndArray().Key("animations").BeginObject().Key("idle").BeginObject();
    const auto numbers = [](JsonWriter& key, const Track::Value& value) {
        for (const float number : value) key.Value(Numbers::ToHundredths(number));
    };
    for (size_t i = 0; i < places.size(); i++) {
        out.Key(fmt::format("b{}", i)).BeginObject();
        // A change that the kind doesn't name is left out altogether, since a Track needs keys.
        const auto write = [&](const char* change, size_t values, const auto& how, const char* as) {
            if (!kind.Has(change)) return;
            out.Key(as);
            Track(kind[change], values).Write(out, places[i].phase, seconds, how);
        };
        write("move", 2, numbers, "move");
        // Crowns bring their own strength here, so one set of keys sways them differently.
        const auto turns = [&](JsonWriter& key, const Track::Value& value) {
            key.Value(Numbers::ToHundredths(value[0] * places[i].strength));
        };
        write("turn", 1, turns, "turn");
        write("scale", 2, numbers, "scale");
        write(
            "fade", 1,
            [](JsonWriter& key, const Track::Value& value) {
                // The value becomes the alpha of plain white: 0.5 gives 127, written as 7F. What
                // lies outside 0 to 1 is clamped, so it stays two digits.
                key.Value(fmt::format("#FFFFFF{:02X}", std::clamp(static_cast<int>(value[0] * 255), 0, 255)));
            },
            "color");
        out.EndObject();
        if (hasWings)
            WriteFlaps(out.Key(fmt::format("w{}", i)).BeginObject().Key("scale"), kind["flaps"].Float(), seconds);
    }
    out.Key("seconds").Value(Numbers::ToHundredths(seconds)).EndObject().EndObject().Key("sheet");
    // The sheet has to be arranged before its list can tell where the pictures are.
    sheet.Arrange();
    sheet.WriteList(out, name + ".png");
    out.EndObject();
    return out.Text();
}

void MapLife::Write(const std::string& map, const MapPainter& painter, JobOutput& output) {
    struct Shown {
        std::string body;
        size_t place;  // in the catalog
        bool adds;     // its light to what lies below
    };
    std::vector<Shown> shown[std::size(Layers)];
    const std::string patch = "map-" + map, folder = fmt::format("migrated/vfx/catalogs/{}/", patch);
    JsonWriter catalog;
    catalog.BeginObject().Key("skeletons").BeginArray();
    size_t count = 0;
    for (const auto& [name, kind] : kinds_.Members()) {
        // Kinds that are "like" the same one share a seed, so with equal settings they fall on the
        // same spots with the same phases.
        const int seed = static_cast<int>(Digest::Fast(kind["like"].String(name)) % 10000);
        // Just asks whether there are places, with 1 standing in for the number of pictures, so
        // that nothing is drawn for kinds this map lacks.
        if (Places(kind, 1, painter, seed).empty()) continue;
        std::vector<SpriteSheet::Sprite> pictures = Pictures(kind, painter);
        // Also keeps a zero from reaching Places.
        if (pictures.empty()) {
            output.Fail("content/places/life.json", 0, fmt::format("\"{}\" has no picture", name));
            continue;
        }
        // As many places as above, now with their real pictures.
        const std::vector<Place> places = Places(kind, pictures.size(), painter, seed);
        SpriteSheet sheet;
        for (auto& picture : pictures) sheet.Add(std::move(picture));
        const std::string body = NameOf(map, std::string(name));
        const std::string path = fmt::format("{}skeletons/{}", folder, body);
        catalog.Value(body);
        // Has to come before the sheet's picture is taken, because Body arranges the sheet.
        output.Add(path + ".asset", Body(kind, places, body, sheet));
        output.Add(path + ".png", sheet.Picture());
        const auto layer = std::ranges::find(Layers, kind["layer"].String("bottom"));
        // An unknown layer falls back to "bottom", index 1. `count` goes up just where a name went
        // into the catalog, so the index matches its position there; a kind skipped above takes no
        // number.
        shown[layer == std::end(Layers) ? 1 : layer - std::begin(Layers)].push_back(
            {body, count++, kind["adds"].Bool()});
    }
    // Written even when no kind has a place here, and then lists nothing.
    output.Add(folder + "manifest.prefab", catalog.EndArray().EndObject().Text());
    const Vec2 size = painter.Size();
    // Each layer gets its file, with no children if nothing is shown on it.
    for (size_t i = 0; i < std::size(Layers); i++) {
        JsonWriter out;
        out.BeginObject();
        WriteNode(out, Layers[i], size);
        out.Key("children").BeginArray();
        for (const auto& [body, place, adds] : shown[i]) {
            out.BeginObject();
            WriteNode(out, body, size);
            // Names the catalog and the position in it, along with the body's name.
            out.Key("skeleton").BeginObject().Key("data-patch").Value(patch);
            out.Key("data-index").Value(static_cast<int64_t>(place)).Key("data-name").Value(body);
            out.Key("starting-animation").Value("idle").Key("starting-loop").Value(true).EndObject();
            if (adds) out.Key("blending").BeginObject().Key("mode").Value(0).EndObject();
            out.EndObject();
        }
        out.EndArray().EndObject();
        output.Add(fmt::format("migrated/vfx/containers/{}/{}.json", map, Layers[i]), out.Text());
    }
}
