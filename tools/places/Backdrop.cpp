/*
 * Builds the scenery behind a battle from still paintings and moving pictures. What is drawn on
 * the Still paper becomes a picture of its own as soon as something else is added or the whole is
 * read, so layers keep the order in which they were made. Items refer to pictures by index and may
 * share them. The result can be laid on a Paper at rest, or written by Body as a sprite sheet with
 * bones, slots and one endless movement.
 */
#include "tools/places/Backdrop.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Numbers.h"
#include "tools/art/SpriteSheet.h"

namespace {

constexpr float Length = 120;  // of the whole movement, in seconds; all others fit into it

void WriteKey(JsonWriter& out, float time, std::initializer_list<float> values, std::string_view pace) {
    // A key is a list of time, values and, if given, the pace. Times are rounded to hundredths, so
    // the jumps below, 0.01 apart, are as short as they can be.
    out.BeginArray().Value(Numbers::ToHundredths(time));
    for (const float value : values) out.Value(Numbers::ToHundredths(value));
    if (!pace.empty()) out.Value(pace);
    out.EndArray();
}

// From one side of the screen to the other, and in again from the first.
void WriteDrift(JsonWriter& out, const Backdrop::Moving& moving, float reach) {
    // Values are offsets from where the picture stands. With a reach of 100 and x at 50, it drifts
    // 50 units in 30 seconds, jumps back to -150 and needs the other 90 for the way home, so its
    // speed never changes. x must lie between -reach and reach.
    const float before = reach + moving.at.x;  // already gone
    const float end = 2 * reach - before;
    const float time = Length * end / (2 * reach);
    out.Key("move").BeginArray();
    WriteKey(out, 0, {0, 0}, "");
    WriteKey(out, time, {end, 0}, "linear");
    WriteKey(out, time + 0.01f, {-before, 0}, "hold");
    WriteKey(out, Length, {0, 0}, "linear");
    out.EndArray();
}

// Down past the lower edge, aslant, and in again from above.
void WriteFall(JsonWriter& out, const Backdrop::Moving& moving, float reach) {
    constexpr float Slant = 0.25f;
    // A whole number of rounds has to fit into the movement, or it would jump when it starts
    // again. So `seconds` is only met roughly: 50 gives 2 rounds of 60.
    const int rounds = std::max(1, static_cast<int>(std::lround(Length / moving.seconds)));
    const float above = reach - moving.at.y, below = above - 2 * reach;
    // The share of a round that is left until the lower edge. With a reach of 100, y at 50 and 3
    // rounds it is 0.75: the picture is out at 30, 70 and 110 seconds, comes in 50 units above its
    // place and is back there at 120.
    const float first = (moving.at.y + reach) / (2 * reach);
    out.Key("move").BeginArray();
    WriteKey(out, 0, {0, 0}, "");
    for (int i = 0; i < rounds; i++) {
        const float time = Length * (static_cast<float>(i) + first) / static_cast<float>(rounds);
        WriteKey(out, time, {below * Slant, below}, "linear");
        WriteKey(out, time + 0.01f, {above * Slant, above}, "hold");
    }
    WriteKey(out, Length, {0, 0}, "linear");
    out.EndArray();
}

// There and back again, beginning somewhere on the way.
void WriteSwing(JsonWriter& out, const char* change, const Backdrop::Moving& moving,
                const std::function<void(JsonWriter&, float time, float part)>& key) {
    const int rounds = std::max(1, static_cast<int>(std::lround(Length / moving.seconds)));
    // Keys are needed only where the swing turns, which is twice in a round.
    const float half = Length / static_cast<float>(rounds) / 2;
    out.Key(change).BeginArray();
    const auto partAt = [&](float time) { return std::sin((time / (2 * half) + moving.phase) * 6.2831853f); };
    key(out, 0, partAt(0));
    // Time until the first turning point. With 3 rounds and phase 0 it is 10 seconds, a quarter of
    // a round, and the next ones follow at 30, 50 and so on. A phase of 0.25 begins at a turning
    // point, so the first one after it is half a round away.
    const float first = (1 - std::fmod(moving.phase * 2 + 0.5f, 1.0f)) * half;
    // Stops short of the end, where the last key repeats the first value exactly so that the loop
    // closes.
    for (float time = first; time < Length - 0.01f; time += half) key(out, time, partAt(time));
    key(out, Length, partAt(0));
    out.EndArray();
}

}  // namespace

Paper& Backdrop::Still() {
    // Made when first asked for, and again after FinishStill has taken the last one, so later
    // drawing goes on a new layer. One pixel is one unit.
    if (!still_) {
        still_ = std::make_unique<Paper>(static_cast<int>(2 * HalfWidth), static_cast<int>(2 * HalfHeight), 1.0f);
    }
    return *still_;
}

// Keeps only what is drawn on.
void Backdrop::FinishStill() {
    if (!still_) return;
    // A copy, because the paper is given up below.
    const std::vector<uint32_t> pixels = still_->Pixels();
    const int width = still_->PixelWidth();
    // Rows below the floor are dropped, whatever was drawn there.
    const int height = std::min(still_->PixelHeight(), static_cast<int>(HalfHeight - floor_));
    still_.reset();
    int left = width, right = -1, top = height, bottom = -1;
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            if (pixels[static_cast<size_t>(y) * width + x] == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x);
            top = std::min(top, y);
            bottom = std::max(bottom, y);
        }
    }
    // Nothing was drawn, so no layer is added.
    if (right < 0) return;
    Picture picture{right - left + 1, bottom - top + 1, {}, {}};
    for (int y = top; y <= bottom; y++) {
        const auto row = pixels.begin() + static_cast<ptrdiff_t>(y) * width;
        picture.pixels.insert(picture.pixels.end(), row + left, row + right + 1);
    }
    // The pivot is the middle of the screen, measured from the picture's lower left corner. So an
    // item at the origin shows the cropped picture just where it was drawn. The pivot may lie
    // outside the picture.
    picture.pivot = {HalfWidth - static_cast<float>(left), static_cast<float>(bottom + 1) - HalfHeight};
    pictures_.push_back(std::move(picture));
    items_.push_back({static_cast<int>(pictures_.size()) - 1, {}});
}

float Backdrop::SolidFrom() {
    FinishStill();
    // Finds the height up to which the screen is covered from its lower edge. Only pictures as
    // wide as the screen that reach down to that edge count; without one, the answer is the edge
    // itself.
    float from = -HalfHeight;
    for (const Item& item : items_) {
        const Picture& picture = pictures_[static_cast<size_t>(item.picture)];
        const float foot = -picture.pivot.y;
        if (picture.width < static_cast<int>(2 * HalfWidth) || foot > -HalfHeight) continue;
        // Searches backwards from the last pixel for one that isn't opaque. The division keeps
        // only full rows: at a width of 400, 10100 opaque pixels are 25 rows.
        const auto hole = std::find_if(picture.pixels.rbegin(), picture.pixels.rend(),
                                       [](uint32_t pixel) { return pixel >> 24 != 255; });
        const auto rows = (hole - picture.pixels.rbegin()) / picture.width;
        from = std::max(from, foot + static_cast<float>(rows));
    }
    return from;
}

int Backdrop::AddPicture(Picture picture) {
    pictures_.push_back(std::move(picture));
    return static_cast<int>(pictures_.size()) - 1;
}

void Backdrop::Add(int picture, const Moving& moving) {
    // What was painted so far has to become an item first, or it would end up in front of this
    // one. Indices from AddPicture stay valid, as pictures are only appended.
    FinishStill();
    items_.push_back({picture, moving});
}

void Backdrop::WriteMotions(JsonWriter& out, const std::string& animation) const {
    out.Key("animations").BeginObject().Key(animation).BeginObject();
    for (size_t i = 0; i < items_.size(); i++) {
        const Moving& moving = items_[i].moving;
        // Items at rest get no entry but still count, so that the names match the bones written by
        // Body.
        if (moving.motion == Motion::None) continue;
        const Picture& picture = pictures_[static_cast<size_t>(items_[i].picture)];
        out.Key(fmt::format("b{}", i)).BeginObject();
        if (moving.motion == Motion::Drift) {
            // Half the screen and half the picture, with some room, so that the picture is out of
            // sight when it jumps.
            WriteDrift(out, moving, HalfWidth + static_cast<float>(picture.width) * moving.scale / 2 + 20);
        } else if (moving.motion == Motion::Fall) {
            WriteFall(out, moving, HalfHeight + static_cast<float>(picture.height) * moving.scale);
        } else if (moving.motion == Motion::Spin) {
            // Whole rounds again, so that the last angle looks like the first: 50 seconds give 2
            // rounds and end at -720.
            const float rounds = std::max(1.0f, std::round(Length / moving.seconds));
            out.Key("turn").BeginArray();
            WriteKey(out, 0, {0}, "");
            WriteKey(out, Length, {-360 * rounds}, "linear");
            out.EndArray();
        } else if (moving.motion == Motion::Sway) {
            WriteSwing(out, "turn", moving, [&](JsonWriter& key, float time, float part) {
                WriteKey(key, time, {part * moving.amount}, "");
            });
        } else if (moving.motion == Motion::Bob) {
            WriteSwing(out, "move", moving, [&](JsonWriter& key, float time, float part) {
                WriteKey(key, time, {0, part * moving.amount}, "");
            });
        } else {
            WriteSwing(out, "scale", moving, [&](JsonWriter& key, float time, float part) {
                // A factor around 1, while the other swings go around 0.
                WriteKey(key, time, {1 + part * moving.amount}, "");
            });
        }
        out.EndObject();
    }
    out.Key("seconds").Value(static_cast<double>(Length)).EndObject().EndObject();
}

void Backdrop::Paint(const BattleLook& look) {
    // Turns the still layer into a picture first, or it would miss the new colours. They replace
    // the old ones, so a second call paints over the first.
    FinishStill();
    for (Picture& picture : pictures_) look.Paint(picture.pixels);
}

void Backdrop::Lay(Paper& paper, Vec2 middle, float zoom) {
    FinishStill();
    const float density = paper.Density();
    cairo_t* pen = paper.Pen();
    cairo_save(pen);
    // The origin goes to the middle of the paper, then comes the zoom, and last the shift by
    // `middle`, which is therefore in the backdrop's units. Cairo's y points down and the
    // backdrop's up, hence the changed signs here and below.
    cairo_translate(pen, static_cast<float>(paper.PixelWidth()) / density / 2,
                    static_cast<float>(paper.PixelHeight()) / density / 2);
    cairo_scale(pen, zoom, zoom);
    cairo_translate(pen, -middle.x, middle.y);
    // In the order of the list, so later items cover earlier ones. Motions are left out.
    for (const auto& [index, moving] : items_) {
        const Picture& picture = pictures_[static_cast<size_t>(index)];
        cairo_save(pen);
        cairo_translate(pen, moving.at.x, -moving.at.y);
        cairo_rotate(pen, -moving.turn * std::numbers::pi / 180);
        cairo_scale(pen, moving.isMirrored ? -moving.scale : moving.scale, moving.scale);
        // Puts the pivot on the origin, so that the item turns, scales and is mirrored about it.
        paper.LayScaled(picture.pixels, picture.width, picture.height,
                        {-picture.pivot.x, picture.pivot.y - static_cast<float>(picture.height)});
        cairo_restore(pen);
    }
    cairo_restore(pen);
}

std::string Backdrop::Body(const std::string& pictureName, const std::string& animation) {
    FinishStill();
    SpriteSheet sheet;
    for (size_t i = 0; i < pictures_.size(); i++) {
        const Picture& picture = pictures_[i];
        // Each picture goes into the sheet once, however many items show it. The sheet wants the
        // pivot as a share of the picture's size.
        sheet.Add({fmt::format("p{}", i),
                   picture.width,
                   picture.height,
                   picture.pixels,
                   {picture.pivot.x / static_cast<float>(picture.width),
                    picture.pivot.y / static_cast<float>(picture.height)}});
    }
    sheet.Arrange();
    // Kept as a member because only the text is returned; it belongs to this arrangement of the
    // sheet.
    sheet_ = sheet.Picture();
    JsonWriter out;
    out.BeginObject().Key("size").BeginArray().Value(2 * HalfWidth).Value(2 * HalfHeight).EndArray();
    out.Key("bones").BeginObject();
    for (size_t i = 0; i < items_.size(); i++) {
        const Moving& moving = items_[i].moving;
        out.Key(fmt::format("b{}", i)).BeginObject();
        out.Key("at")
            .BeginArray()
            .Value(Numbers::ToHundredths(moving.at.x))
            .Value(Numbers::ToHundredths(moving.at.y))
            .EndArray();
        if (moving.turn != 0) out.Key("turn").Value(Numbers::ToHundredths(moving.turn));
        // Mirrored by a negative width, as in Lay.
        const float side = moving.isMirrored ? -1.0f : 1.0f;
        out.Key("scale")
            .BeginArray()
            .Value(Numbers::ToHundredths(moving.scale * side))
            .Value(Numbers::ToHundredths(moving.scale))
            .EndArray()
            .EndObject();
    }
    out.EndObject().Key("slots").BeginArray();
    // Ties bone i to its picture. The slots follow the order of the items, as Lay does.
    for (size_t i = 0; i < items_.size(); i++) {
        out.BeginObject()
            .Key("bone")
            .Value(fmt::format("b{}", i))
            .Key("picture")
            .Value(fmt::format("p{}", items_[i].picture));
        out.EndObject();
    }
    out.EndArray();
    WriteMotions(out, animation);
    out.Key("sheet");
    sheet.WriteList(out, pictureName);
    out.EndObject();
    return out.Text();
}
