/*
 * Turns the JSON list of grounds into Ground records and finds them by sign, by name or as the
 * base of a map. The constructor reads everything once and no method changes the list afterwards,
 * so the pointers and references handed out hold as long as the book does. Order matters: by sign
 * the last match wins, while the base falls back to the first ground.
 */
#include "tools/places/GroundBook.h"

#include "engine/core/Color.h"
#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "tools/places/MapSource.h"

namespace {

// A colour that can't be read is logged and becomes the default Rgb, so reading goes on.
Rgb ReadColor(const Json& value) {
    const auto color = Color::FromHex(value.Text());
    if (!color) Log::Error("[Art] \"{}\" is no colour for a ground", value.Text());
    return color ? Rgb{color->r, color->g, color->b} : Rgb();
}

GroundBook::Detail ReadDetail(const Json& text) {
    GroundBook::Detail detail;
    for (const Json& picture : text["pictures"]) detail.pictures.push_back(picture.String());
    // Numbers whose default in Detail isn't zero hand it over as the fallback.
    detail.spacing = text["spacing"].Float(detail.spacing);
    detail.share = text["share"].Float(detail.share);
    detail.from = text["from"].Float(detail.from);
    detail.until = text["until"].Float(detail.until);
    detail.isBelow = text["below"].Bool();
    detail.sides = text["sides"].Float();
    detail.rise = text["rise"].Float();
    detail.clear = text["clear"].Float(detail.clear);
    detail.clump = text["clump"].Float();
    return detail;
}

}  // namespace

GroundBook::GroundBook(const Json& file) {
    for (const auto& [name, text] : file.Members()) {
        Ground ground;
        ground.name = name;
        ground.signs = text["signs"].Text();
        ground.isBlocked = text["blocked"].Bool();
        ground.height = text["height"].Int();
        ground.isRamp = text["ramp"].Bool();
        ground.wobble = text["wobble"].Float(ground.wobble);
        ground.isSquare = text["square"].Bool();
        ground.isClose = text["close"].Bool();
        ground.frays = text["frays"].Bool();
        ground.pattern = text["pattern"].Text();
        // Comes from the name alone, 0 to 9999: a ground keeps it when its other settings change,
        // but not when it is renamed.
        ground.seed = static_cast<int>(Digest::Fast(name) % 10000);
        ground.tag = text["tag"].Int();
        ground.text = text;
        for (const auto& [side, thing] : text["rims"].Members()) {
            // "right" gives {1, 0} and "down" {0, -1}, as y counts upwards. Another word gives {0,
            // 0}.
            ground.rims.push_back(
                {(side == "right") - (side == "left"), (side == "up") - (side == "down"), thing.String()});
        }
        for (const Json& band : text["bands"]) ground.bands.push_back({band[0].Float(), ReadColor(band[1])});
        for (const Json& patch : text["patches"]) {
            ground.patches.push_back({ReadColor(patch[0]), patch[1].Float(), patch[2].Float()});
        }
        for (const Json& detail : text["details"]) ground.details.push_back(ReadDetail(detail));
        grounds_.push_back(std::move(ground));
    }
}

// Goes on after a match, since later grounds lie over earlier ones. Null if none has the sign.
const GroundBook::Ground* GroundBook::Find(char sign) const {
    const Ground* found = nullptr;
    for (const Ground& ground : grounds_) {
        if (ground.Covers(sign)) found = &ground;
    }
    return found;
}

const GroundBook::Ground* GroundBook::Find(std::string_view name) const {
    for (const Ground& ground : grounds_) {
        if (ground.name == name) return &ground;
    }
    return nullptr;
}

// A missing or unknown name gives the first ground, so the book needs at least one.
const GroundBook::Ground& GroundBook::Base(const MapSource& map) const {
    const Ground* named = Find(map.Setting("ground"));
    return named ? *named : grounds_.front();
}
