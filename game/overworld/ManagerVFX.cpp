/*
 * Builds trees of scene objects from JSON and writes such trees back. Going in,
 * DeserializeVFXRectTransform creates an object and Build fills it, calling the former again for
 * each child; a failure anywhere travels up and removes the whole tree. Going out, Write walks the
 * tree and uses the same keys that Build reads, so the two have to change together. ReloadMapVFX
 * empties the four layers and then hangs one root into each, for the map in the current save.
 */
#include "game/overworld/ManagerVFX.h"

#include <array>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/graphics/Look.h"
#include "engine/scene/Image.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "game/foundation/assets/Cache.h"
#include "game/save/SaveData.h"

namespace {

// A node's "rtdata": position, anchors (min, max), scale, pivot, offsets (min, max), size, all of them x and y, and its
// turn in degrees, whatever its parent's is.
constexpr size_t RectangleNumbers = 17;

// Numbers may be written as texts, too.
float NumberOf(const Json& value) {
    // WriteNumbers stores its numbers as texts, so trees written here come back through this
    // branch.
    return value.IsText() ? Numbers::FloatOr(value.Text()) : value.Float();
}

// How far an object is turned in all, with everything that it hangs on.
float TurnOf(const Object* object) {
    // The sum isn't brought into one circle: 350 on a parent turned by 20 gives 370. Null gives 0,
    // which serves objects without a parent.
    float degrees = 0;
    for (; object != nullptr; object = object->Parent()) degrees += object->Rect().Rotation();
    return degrees;
}

// Reads all 17 entries unchecked; Build has compared the count before. The order is the one in
// which WritePlace lists them.
void Place(Object& object, const Json& numbers) {
    std::array<float, RectangleNumbers> n{};
    for (size_t i = 0; i < n.size(); i++) n[i] = NumberOf(numbers[i]);
    Rectangle& rectangle = object.Rect();
    rectangle.SetPosition({n[0], n[1]});
    rectangle.SetAnchors({n[2], n[3]}, {n[4], n[5]});
    rectangle.SetScale(Vec2{n[6], n[7]});
    rectangle.SetPivot({n[8], n[9]});
    rectangle.SetOffsetMin({n[10], n[11]});
    rectangle.SetOffsetMax({n[12], n[13]});
    rectangle.SetSizeOffset({n[14], n[15]});
    // The stored turn is the total one, so what the parents contribute is taken off: 90 stored
    // under parents turned by 30 in all becomes 60 here. The parent therefore has to be placed
    // before its children.
    rectangle.SetRotation(n[16] - TurnOf(object.Parent()));
}

void Tint(Graphic& graphic, const Json& color) {
    // Any other count of entries leaves the graphic the colour it has.
    if (color.Size() != 4) return;
    graphic.SetColor({NumberOf(color[0]), NumberOf(color[1]), NumberOf(color[2]), NumberOf(color[3])});
}

// False only when a sprite is named but not found. A node without an image succeeds, and an image
// without a sprite name is added with no sprite and still gets its colour.
bool AddImage(Object& object, const Json& image) {
    if (image.Size() == 0) return true;
    SpritePtr sprite;
    if (const std::string_view name = image["sprite"].Text(); !name.empty()) {
        sprite = Cache::GetVFXCatalogSprite(name);
        if (sprite == nullptr) {
            Log::Error("No sprite loaded for VFXPrefab expecting a sprite... ({})", name);
            return false;
        }
    }
    Image& shown = object.Add<Image>();
    shown.SetSprite(sprite);
    Tint(shown, image["color"]);
    return true;
}

// The body that a node asks for; none, with a line in the log.
std::shared_ptr<SkeletonData> FindSkeleton(const Json& skeleton) {
    const std::string_view name = skeleton["data-name"].Text(), patch = skeleton["data-patch"].Text();
    const int32_t index = skeleton["data-index"].Int();
    if (name.empty() || patch.empty() || index < 0) {
        Log::Error("Invalid skeleton data descriptors! Aborting! {} / {} / {}", index, patch, name);
        return nullptr;
    }
    const std::shared_ptr<VFXManifest> manifest = Cache::GetVFXManifest(patch);
    // An index equal to the count is already outside: three names allow 0 to 2. Negative ones were
    // refused above, so the cast can't turn them into huge numbers.
    if (manifest == nullptr || static_cast<size_t>(index) >= manifest->GetSkeletonDatasNames().size()) {
        Log::Error("Null VFX manifest or not enough skeletons in manifest! Aborting! {}",
                   manifest ? manifest->patchID : "");
        return nullptr;
    }
    const auto place = static_cast<size_t>(index);
    // Index and name have to agree. If the catalog's order has changed, the index may point to
    // another body, and the node is refused rather than shown with the wrong one.
    const bool isNamedSo = manifest->GetSkeletonDatasNames()[place] == name;
    std::shared_ptr<SkeletonData> data = isNamedSo ? manifest->GetSkeletonData(place) : nullptr;
    if (data == nullptr) Log::Error("Null skeleton found in manifest or unmatching names... Aborting! {}", name);
    return data;
}

bool AddSkeleton(Object& object, const Json& skeleton) {
    if (skeleton.Size() == 0) return true;
    // Looked up before the component is added, so a failure adds no empty body to the object.
    std::shared_ptr<SkeletonData> data = FindSkeleton(skeleton);
    if (data == nullptr) return false;
    SkeletonGraphic& body = object.Add<SkeletonGraphic>();
    body.isGentle = true;
    body.SetData(std::move(data));
    body.SetFlip(skeleton["flip-x"].Bool(), skeleton["flip-y"].Bool());
    // A missing timescale means normal speed, while a written 0 is kept and holds the body still.
    body.timeScale = skeleton.Has("timescale") ? NumberOf(skeleton["timescale"]) : 1;
    // The start values are kept on the body besides being played, because WriteSkeleton reads them
    // from there.
    body.SetStart(skeleton["starting-animation"].Text(), skeleton["starting-loop"].Bool());
    body.Play(body.StartAnimation(), body.StartLoops());
    Tint(body, skeleton["color"]);
    return true;
}

void AddBlending(Object& object, const Json& blending) {
    // Finds the image or the body added just before, so this has to run after both. On a node with
    // neither, blending has no effect.
    Graphic* graphic = object.Get<Graphic>();
    if (blending.Size() == 0 || graphic == nullptr) return;
    auto look = std::make_shared<Look>(Look::Kind::Blend);
    look->values[0] = static_cast<float>(blending["mode"].Int());
    graphic->SetLook(std::move(look));
}

// On false the object may be half built; the caller destroys it. The object is placed before its
// children are built, since their turns are reckoned from its own.
bool Build(Object& object, const Json& node) {
    if (const size_t count = node["rtdata"].Size(); count != RectangleNumbers) {
        Log::Error("Failed to deserialize VFX RT: rtdata count is {}! Aborting!", count);
        return false;
    }
    Place(object, node["rtdata"]);
    if (!AddImage(object, node["image"]) || !AddSkeleton(object, node["skeleton"])) return false;
    AddBlending(object, node["blending"]);
    for (const Json& child : node["children"]) {
        // A child that fails has already removed itself. Returning false here makes the parent do
        // the same, so one bad leaf costs the whole tree and leaves a line in the log for each
        // level above it.
        if (ManagerVFX::DeserializeVFXRectTransform(child, object) != nullptr) continue;
        Log::Error("Failed to deserialize VFX child! Aborting!");
        return false;
    }
    return true;
}

// --- Writing

void WriteNumbers(JsonWriter& json, std::string_view key, std::initializer_list<float> numbers) {
    json.Key(key).BeginArray();
    for (const float number : numbers) json.Value(Numbers::ToText(number));
    json.EndArray();
}

void WritePlace(JsonWriter& json, const Object& object) {
    const Rectangle& it = object.Rect();
    // The first fmod keeps the sign, so 360 is added and the second brings the result below 360:
    // -30 becomes 330, and 370 becomes 10.
    const float degrees = std::fmod(std::fmod(TurnOf(&object), 360.0f) + 360, 360.0f);
    WriteNumbers(json, "rtdata",
                 {it.Position().x, it.Position().y, it.AnchorMin().x, it.AnchorMin().y, it.AnchorMax().x,
                  it.AnchorMax().y, it.Scale().x, it.Scale().y, it.Pivot().x, it.Pivot().y, it.OffsetMin().x,
                  it.OffsetMin().y, it.OffsetMax().x, it.OffsetMax().y, it.SizeOffset().x, it.SizeOffset().y, degrees});
}

void WriteColor(JsonWriter& json, const Graphic& graphic) {
    const Color color = graphic.GetColor();
    WriteNumbers(json, "color", {color.r, color.g, color.b, color.a});
}

// Finds the body by comparing its data with that of each catalog entry, not by name. The caller
// has opened the JSON object and closes it, so the early returns leave the text well formed.
void WriteSkeleton(JsonWriter& json, const SkeletonGraphic& body, std::string_view patchID) {
    const std::shared_ptr<VFXManifest> manifest = Cache::GetVFXManifest(patchID);
    if (manifest == nullptr) return Log::Error("No VFX manifest!");
    const auto& names = manifest->GetSkeletonDatasNames();
    size_t index = 0;
    while (index < names.size() && manifest->GetSkeletonData(index) != body.GetData()) ++index;
    if (index == names.size()) return Log::Error("No matching Skeleton name in VFX Catalog!");
    json.Key("data-patch").Value(manifest->patchID).Key("data-index").Value(static_cast<int32_t>(index));
    json.Key("data-name").Value(names[index]).Key("timescale").Value(body.timeScale);
    json.Key("starting-animation").Value(body.StartAnimation()).Key("starting-loop").Value(body.StartLoops());
    json.Key("flip-x").Value(body.FlipsX()).Key("flip-y").Value(body.FlipsY());
}

// Goes depth first, with each object's own parts ahead of its children. An image without a sprite
// gets no "sprite" key, which AddImage reads as no sprite at all.
void Write(JsonWriter& json, const Object& object, std::string_view patchID) {
    json.BeginObject().Key("name").Value(object.Name());
    WritePlace(json, object);
    if (const Image* image = object.Get<Image>()) {
        json.Key("image").BeginObject();
        if (image->GetSprite()) json.Key("sprite").Value(image->GetSprite()->name);
        WriteColor(json, *image);
        json.EndObject();
    }
    if (const SkeletonGraphic* body = object.Get<SkeletonGraphic>()) {
        WriteSkeleton(json.Key("skeleton").BeginObject(), *body, patchID);
        WriteColor(json, *body);
        json.EndObject();
    }
    const Graphic* graphic = object.Get<Graphic>();
    // Other kinds of look are not written, so they are lost when the tree is built again.
    if (graphic != nullptr && graphic->GetLook() && graphic->GetLook()->kind == Look::Kind::Blend) {
        json.Key("blending").BeginObject().Key("mode").Value(static_cast<int32_t>(graphic->GetLook()->values[0]));
        json.EndObject();
    }
    json.Key("children").BeginArray();
    for (const Object* child : object.Children()) Write(json, *child, patchID);
    json.EndArray().EndObject();
}

}  // namespace

void ManagerVFX::Declare(Fields<ManagerVFX>& fields) {
    fields("RT_PRE_BOTTOM", &ManagerVFX::RT_PRE_BOTTOM);
    fields("RT_BOTTOM", &ManagerVFX::RT_BOTTOM);
    fields("RT_PRE_TOP", &ManagerVFX::RT_PRE_TOP);
    fields("RT_TOP", &ManagerVFX::RT_TOP);
}

Object* ManagerVFX::DeserializeVFXRectTransform(const Json& node, Object& parent) {
    // Created under its parent at once, because Place needs the parent's turn.
    Object& object = Object::Create(node["name"].String(), &parent);
    if (Build(object, node)) return &object;
    object.Destroy();
    return nullptr;
}

std::string ManagerVFX::SerializeRectTransform(const Object& root, std::string_view patchID) {
    JsonWriter json;
    Write(json, root, patchID);
    return json.Text();
}

void ManagerVFX::Clear() {
    // Only what hangs in the layers goes; the layers stay. All four have to be set by then, as
    // none is checked.
    for (const Ref<Object>& layer : {RT_PRE_BOTTOM, RT_BOTTOM, RT_PRE_TOP, RT_TOP}) layer->DestroyChildren();
}

void ManagerVFX::ReloadMapVFX() {
    Clear();
    SetupContainers();
}

void ManagerVFX::SetupContainers() {
    const SaveData* save = SaveData::current.get();
    // Without a save or a valid map nothing is built, and after Clear the layers stay empty.
    if (save == nullptr || save->mapID <= 0) return;
    const auto resources = Cache::GetMapVFXResources(save->mapID);
    const auto setUp = [&](const char* name, const Json& text, const Ref<Object>& parent) {
        // A text that is no object, or a tree that fails, is replaced by an empty object, so each
        // layer gets its root either way.
        Object* root = text.IsObject() ? DeserializeVFXRectTransform(text, *parent) : nullptr;
        if (root == nullptr) root = &Object::Create("", parent.Get());
        // Replaces the name from the JSON, for example by "vfx-map-12-top". The root's stored
        // scale gives way to 1 as well; its children keep theirs.
        root->SetName(fmt::format("vfx-map-{}-{}", save->mapID, name));
        root->Rect().Fill();
        root->Rect().SetScale(1);
        return root;
    };
    containerPreBottom = setUp("prebottom", resources->parsedPreBottomJSON, RT_PRE_BOTTOM);
    containerBottom = setUp("bottom", resources->parsedBottomJSON, RT_BOTTOM);
    containerPreTop = setUp("pretop", resources->parsedPreTopJSON, RT_PRE_TOP);
    containerTop = setUp("top", resources->parsedTopJSON, RT_TOP);
}
