/*
 * Builds a SkeletonBody from parsed text and turns names into numbers on the way. Bones, pictures,
 * slots, skins and animations are read in this order, because the later parts look up names in the
 * lists of the earlier ones. A fault doesn't stop the reading: Fail notes the first one, reading
 * goes on with defaults or -1, and Read gives no body in the end. One reader is for one text, as
 * Read doesn't clear an earlier fault.
 */
#include "engine/skeleton/SkeletonReader.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace {

struct NamedEase {
    std::string_view name;
    Ease ease;
};
constexpr NamedEase Eases[] = {
    {"smooth", Ease::InOutSine}, {"linear", Ease::Linear},    {"in", Ease::InQuad},          {"out", Ease::OutQuad},
    {"back", Ease::OutBack},     {"bounce", Ease::OutBounce}, {"elastic", Ease::OutElastic},
};

struct NamedChange {
    std::string_view name;
    SkeletonBody::Change change;
};
constexpr NamedChange Changes[] = {
    {"move", SkeletonBody::Change::Move},
    {"turn", SkeletonBody::Change::Turn},
    {"scale", SkeletonBody::Change::Scale},
    {"color", SkeletonBody::Change::Color},
};

}  // namespace

std::unique_ptr<SkeletonBody> SkeletonReader::Read(const Json& text) {
    body_ = std::make_unique<SkeletonBody>();
    if (!text.IsObject()) Fail(text, "this is no body");
    ReadBones(text["bones"]);
    ReadPictures(text["pictures"]);
    ReadSlots(text["slots"]);
    ReadSkins(text["skins"]);
    ReadAnimations(text["animations"]);
    // Must come before Measure, which would use the -1 of a slot without a bone as an index.
    if (!fault_.empty()) return nullptr;
    body_->size = text.Has("size") ? ReadPair(text["size"], {}) : body_->Measure();
    // Asked again, since the size itself may be at fault.
    return fault_.empty() ? std::move(body_) : nullptr;
}

void SkeletonReader::ReadBones(const Json& bones) {
    for (const auto& [name, value] : bones.Members()) {
        // Lookups find the first of equal names, so nothing could refer to the second.
        if (SkeletonBody::Find(body_->bones, name) >= 0) Fail(value, fmt::format("a second bone \"{}\"", name));
        SkeletonBody::Bone bone{std::string(name), -1, ReadPlace(value)};
        if (value.Has("parent")) {
            // Searches only the bones read so far, without this one. So a parent has a smaller
            // number than its child and no circle can arise, which PlaceBones relies on.
            bone.parent = SkeletonBody::Find(body_->bones, value["parent"].Text());
            if (bone.parent < 0)
                Fail(value, fmt::format("no bone \"{}\" stands before \"{}\"", value["parent"].Text(), name));
        }
        body_->bones.push_back(std::move(bone));
    }
}

void SkeletonReader::ReadPictures(const Json& pictures) {
    for (const auto& [name, value] : pictures.Members()) {
        const std::string sprite = value["sprite"].String(name);
        body_->pictures.push_back({std::string(name), findSprite_(sprite), ReadPlace(value).ToTransform()});
    }
}

void SkeletonReader::ReadSlots(const Json& slots) {
    for (const Json& value : slots) {
        SkeletonBody::Slot slot;
        slot.bone = SkeletonBody::Find(body_->bones, value["bone"].Text());
        // Without a name of its own the slot goes by its bone's. When two slots on one bone do so,
        // skins and colour lines reach only the first.
        slot.name = value["name"].String(value["bone"].Text());
        slot.picture = PictureNamed(value["picture"].Text());
        slot.color = ReadColor(value["color"]);
        if (slot.bone < 0) Fail(value, fmt::format("there is no bone \"{}\"", value["bone"].Text()));
        body_->slots.push_back(std::move(slot));
    }
}

// Pictures that nothing more is said about are sprites of that name.
int SkeletonReader::PictureNamed(std::string_view name) {
    if (name.empty()) return -1;
    const int known = SkeletonBody::Find(body_->pictures, name);
    if (known >= 0) return known;
    // Joins the list, so later uses of the name share this entry and its sprite is looked up once.
    // With 3 pictures known, the new one gets number 3.
    body_->pictures.push_back({std::string(name), findSprite_(name), Transform()});
    return static_cast<int>(body_->pictures.size()) - 1;
}

void SkeletonReader::ReadSkins(const Json& skins) {
    for (const auto& [name, value] : skins.Members()) {
        SkeletonBody::Skin skin{std::string(name), {}};
        for (const auto& [slotName, picture] : value.Members()) {
            const int slot = SkeletonBody::Find(body_->slots, slotName);
            if (slot < 0) Fail(picture, fmt::format("there is no slot \"{}\"", slotName));
            skin.pictures.emplace_back(slot, PictureNamed(picture.Text()));
        }
        body_->skins.push_back(std::move(skin));
    }
}

void SkeletonReader::ReadAnimations(const Json& animations) {
    for (const auto& [name, value] : animations.Members()) {
        SkeletonBody::Animation animation{std::string(name), 0, {}};
        for (const auto& [target, targetChanges] : value.Members())
            for (const auto& [change, keys] : targetChanges.Members()) ReadTimeLine(animation, target, change, keys);
        // The latest key sets the length: lines that end at 0.5 and 1.2 seconds give 1.2. A number
        // under "seconds" replaces this, and may be longer, for a rest before the next round.
        for (const SkeletonBody::TimeLine& line : animation.lines)
            if (!line.keys.empty()) animation.seconds = std::max(animation.seconds, line.keys.back().time);
        if (value["seconds"].GetKind() == Json::Kind::Number) animation.seconds = ReadNumber(value["seconds"]);
        if (animation.seconds < 0) Fail(value, "an animation can't last less than nothing");
        body_->animations.push_back(std::move(animation));
    }
}

void SkeletonReader::ReadTimeLine(SkeletonBody::Animation& animation, std::string_view target, std::string_view change,
                                  const Json& keys) {
    const auto known = std::ranges::find(Changes, change, &NamedChange::name);
    if (known == std::end(Changes)) return Fail(keys, fmt::format("nothing can \"{}\"", change));
    SkeletonBody::TimeLine line;
    line.change = known->change;
    // Colours belong to slots and the other changes to bones, so this decides which list the
    // target is a number in.
    const bool isOfSlot = line.change == SkeletonBody::Change::Color;
    line.target = isOfSlot ? SkeletonBody::Find(body_->slots, target) : SkeletonBody::Find(body_->bones, target);
    if (line.target < 0) return Fail(keys, fmt::format("there is no {} \"{}\"", isOfSlot ? "slot" : "bone", target));
    for (const Json& key : keys) {
        line.keys.push_back(ReadKey(line.change, key));
        const size_t count = line.keys.size();
        // ValueAt searches by halves and needs times in order. Equal times pass, and make the
        // value jump.
        if (count > 1 && line.keys[count - 2].time > line.keys[count - 1].time) Fail(key, "keys go back in time");
    }
    // ValueAt takes the first key without asking whether there is one.
    if (line.keys.empty()) return Fail(keys, "there are no keys");
    animation.lines.push_back(std::move(line));
}

SkeletonBody::Key SkeletonReader::ReadKey(SkeletonBody::Change change, const Json& from) {
    SkeletonBody::Key key;
    key.time = ReadNumber(from[0]);
    size_t count = from.Size();
    // The pace is optional and stands last. A colour is text too, hence more than 2: a key of time
    // and colour has no pace, one of time, colour and "linear" has. Taking the pace off leaves
    // only the time and the values in the count.
    if (count > 2 && from[count - 1].IsText()) {
        const std::string_view pace = from[--count].Text();
        const auto known = std::ranges::find(Eases, pace, &NamedEase::name);
        key.isSudden = pace == "hold";
        if (known != std::end(Eases))
            key.ease = known->ease;
        else if (!key.isSudden)
            Fail(from, fmt::format("there is no pace \"{}\"", pace));
    }
    if (change == SkeletonBody::Change::Color) {
        const Color color = ReadColor(from[1]);
        key.value[0] = color.r, key.value[1] = color.g, key.value[2] = color.b, key.value[3] = color.a;
    } else {
        key.value[0] = ReadNumber(from[1]);
        // One number serves both directions of a scale: [0.5, 2] gives (2, 2) at half a second. Of
        // a turn, only the first value is used.
        key.value[1] = count > 2 ? ReadNumber(from[2]) : key.value[0];
    }
    const bool isPair = change == SkeletonBody::Change::Move;
    const bool maybePair = isPair || change == SkeletonBody::Change::Scale;
    // Without its pace, a move has exactly 3 entries, a scale 2 or 3, a turn or a colour exactly
    // 2.
    if (count > (maybePair ? 3u : 2u) || count < (isPair ? 3u : 2u)) Fail(from, "a key has a time and its values");
    return key;
}

SkeletonBody::Place SkeletonReader::ReadPlace(const Json& from) {
    return {ReadPair(from["at"], {}), ReadNumber(from["turn"]), ReadScale(from["scale"])};
}

Vec2 SkeletonReader::ReadPair(const Json& from, Vec2 otherwise) {
    if (from.IsNull()) return otherwise;
    if (from.Size() != 2) Fail(from, "two numbers are wanted");
    return {ReadNumber(from[0]), ReadNumber(from[1])};
}

// A single number scales both directions alike; a missing one counts as 1.
Vec2 SkeletonReader::ReadScale(const Json& from) {
    if (from.IsArray()) return ReadPair(from, {1, 1});
    const float factor = ReadNumber(from, 1);
    return {factor, factor};
}

float SkeletonReader::ReadNumber(const Json& from, float otherwise) {
    constexpr float Largest = 1e6f;
    const float number = from.Float(otherwise);
    const bool isNumber = from.IsNull() || from.GetKind() == Json::Kind::Number;
    // What is missing passes with the value in otherwise. The comparison is also false for NaN,
    // which therefore fails like 2000000 does, while 1000000 still passes.
    if (isNumber && std::abs(number) <= Largest) return number;
    Fail(from, "a sensible number is wanted");
    return otherwise;
}

Color SkeletonReader::ReadColor(const Json& from) {
    if (from.IsNull()) return {};
    const auto color = Color::FromHex(from.Text());
    if (!color) Fail(from, fmt::format("\"{}\" is no colour", from.Text()));
    // A bad colour is read as the default one, so that reading can go on after the fault is noted.
    return color.value_or(Color());
}

// Keeps only the first fault, as later ones may just follow from it. Create puts the text into its
// log line.
void SkeletonReader::Fail(const Json& where, std::string_view what) {
    if (fault_.empty()) fault_ = fmt::format("line {}: {}", where.Line(), what);
}
