/*
 * Turns the keys of a layout node into components and settings on the node's object. Each key that
 * acts has a function in the table at the end. LayoutKey::Find hands out pointers into that table,
 * and LayoutReader sorts a node's keys by them, so the place in the table decides what is applied
 * first. The functions rely on this: a picture or label must exist before its colour or look is
 * set. What needs other nodes is handed to the binder with Later, and a wrong value is reported
 * while the rest is still applied.
 */
#include "engine/interface/LayoutKey.h"

#include <unordered_map>

#include "engine/audio/AudioSource.h"
#include "engine/core/Text.h"
#include "engine/graphics/Look.h"
#include "engine/interface/AnimatedImage.h"
#include "engine/interface/Button.h"
#include "engine/interface/LayoutBuilder.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/interface/ListView.h"
#include "engine/interface/Slider.h"
#include "engine/interface/TextField.h"
#include "engine/interface/Toggle.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/View.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/text/Label.h"

namespace {

// Bounds the count of a numbered animation: a count of 5000 gives 1000 frames, without a finding.
constexpr int MostFrames = 1000;

// A component whose declared fields are the members of the value; a plain value is its first field.
template <class T>
T& AddWithFields(LayoutBuilder& builder, Object& object, const LayoutValue& value) {
    // A component that is already on the object is kept, and only its fields are set. A value that
    // is neither object, text nor number just makes sure that the component is there.
    T& component = object.GetOrAdd<T>();
    if (value.IsObject())
        builder.Binder().Set(component, value);
    else if (value.IsText() || value.IsNumber())
        builder.Binder().SetFirst(component, value);
    return component;
}

// Gives AddWithFields the signature of LayoutKey::apply. Unlike AddWidget it does not offer the
// component to the binder.
template <class T>
void AddElement(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    AddWithFields<T>(builder, object, value);
}

// One whose parts are nodes below it, named by their ids.
template <class T>
void AddWidget(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    builder.Binder().Offer(AddWithFields<T>(builder, object, value), true);
}

// Takes one class name or a list of them. An unknown name is reported and the rest of the list is
// still added.
void AddClasses(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    const auto add = [&](const LayoutValue& name) {
        const ComponentClass* known = ComponentClass::Find(name.Text());
        if (known == nullptr) return builder.Reader().Report(name, "there is no class {}", name.Text());
        // The key adds up, so a style and the node may name the same class; it is added once. Only
        // the very same class counts, not one derived from it.
        for (const auto& component : object.Components())
            if (component->GetClass() == known) return;
        builder.Binder().Offer(known->add(object), true);
    };
    if (!value.IsArray()) return add(value);
    for (size_t i = 0; i < value.Size(); ++i) add(value[i]);
}

// Null both when there is no such node and when the node has no View; only the second case is
// reported here.
View* FindView(LayoutBuilder& builder, const LayoutValue& name) {
    const Object* object = builder.Binder().FindNode(name);
    View* view = object == nullptr ? nullptr : object->Get<View>();
    if (object != nullptr && view == nullptr) builder.Reader().Report(name, "{} is no view", object->Name());
    return view;
}

// A plain number is the order alone and leaves the other settings as they are. With an object,
// touchable is set even when it is not given, and then to true.
void AddCanvas(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    Canvas& canvas = object.GetOrAdd<Canvas>();
    canvas.SetOrder(value.IsNumber() ? value.Int() : value["order"].Int());
    if (!value.IsObject()) return;
    builder.Reader().Expect(value, {"order", "match", "touchable", "view"});
    if (value["match"]) canvas.ScaleToMatch(value["match"].Float());
    canvas.SetTouchable(value["touchable"].Bool(true));
    // The node with the view may not be built yet, so the name is resolved later. The canvas and
    // the builder are held by reference and must live until then; the value is copied.
    if (const LayoutValue view = value["view"])
        builder.Binder().Later([&builder, &canvas, view] { canvas.SetView(FindView(builder, view)); });
}

// Uses Add and not GetOrAdd, so it must run before `frames`, which adds an Image of its own when
// it finds none.
void AddImage(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    LayoutReader& reader = builder.Reader();
    Image& image = object.Add<Image>();
    const LayoutValue sprite = value.IsObject() ? value["sprite"] : value;
    if (sprite.IsText()) image.SetSprite(reader.ReadSprite(sprite));
    const Sprite* shown = image.GetSprite().get();
    // One border above 0 is enough to slice the picture by default; without a sprite there is
    // none. A given `slice` wins over this.
    const bool hasBorders =
        shown != nullptr && (shown->left > 0 || shown->right > 0 || shown->top > 0 || shown->bottom > 0);
    image.SetSliced(value["slice"].Bool(hasBorders));
    if (!value.IsObject()) return;
    reader.Expect(value, {"sprite", "view", "color", "slice", "hit", "hitAlpha", "enabled"});
    // The view's picture replaces the sprite once the view can be found; if it can't, the sprite
    // stays.
    if (const LayoutValue view = value["view"])
        builder.Binder().Later([&builder, &image, view] {
            if (const View* shown = FindView(builder, view)) image.SetSprite(shown->Picture());
        });
    if (value["color"]) image.SetColor(reader.ReadColor(value["color"]));
    image.SetTarget(value["hit"].Bool());
    image.SetHitAlpha(value["hitAlpha"].Float());
    image.SetEnabled(value["enabled"].Bool(true));
}

// Besides its own value it reads the node's keys for fonts and wrapping. Those have no function in
// the table, so they take effect through the `text` key.
void AddText(LayoutBuilder& builder, Object& object, const LayoutNode& node, const LayoutValue& value) {
    LayoutReader& reader = builder.Reader();
    Label& label = object.Add<Label>();
    label.SetText(reader.ReadText(value));
    // Only a text given by file and line can be localized; a plain one stays as written. File and
    // line are copied, as the work runs after this function has returned.
    if (value.IsObject() && LayoutFile::Assets().localize)
        builder.Binder().Later([&object, file = value["file"].Text(), line = value["line"].Int()] {
            LayoutFile::Assets().localize(object, file, line);
        });
    if (const LayoutValue font = node["font"]) {
        label.SetFont(reader.ReadFont(font));
        if (LayoutFile::Assets().followFont)
            builder.Binder().Later([&object, name = font.Text()] { LayoutFile::Assets().followFont(object, name); });
    }
    // From here on a key that is absent leaves the label's own default untouched.
    if (node["fontSize"]) label.SetFontSize(reader.ReadTextSize(node["fontSize"]));
    if (const LayoutValue range = node["auto"]) label.SetAutoSize(range[0].Float(), range[1].Float());
    if (node["wrap"]) label.SetWrapping(node["wrap"].Bool());
    if (node["tags"]) label.SetTags(node["tags"].Bool());
    // The names must stand in the order of TextOverflow, since the index is cast to it. An unknown
    // name is reported and counts as the first, overflow.
    if (const LayoutValue overflow = node["overflow"])
        label.SetOverflow(static_cast<TextOverflow>(reader.ReadChoice(overflow, {"overflow", "ellipsis", "cut"})));
    if (const LayoutValue align = node["align"]) {
        // The names form three rows of three, so the index holds both directions: "right" is 5,
        // which gives column 5 % 3 = 2 and row 5 / 3 = 1. Both enums must keep this order.
        const int place = reader.ReadChoice(align, {"top-left", "top", "top-right", "left", "center", "right",
                                                    "bottom-left", "bottom", "bottom-right"});
        label.SetAlign(static_cast<TextAlign>(place % 3), static_cast<TextVerticalAlign>(place / 3));
    }
}

void AddSkeleton(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    const SkeletonGraphic& body = AddWithFields<SkeletonGraphic>(builder, object, value);
    // Only checks the name, so that a misspelt animation is reported. Without skeleton data there
    // is nothing to compare it with, and nothing is said here.
    if (const LayoutValue animation = value["animation"])
        builder.Binder().Later([&builder, &body, animation] {
            const SkeletonData* data = body.GetData().get();
            if (data != nullptr && !data->HasAnimation(animation.Text()))
                builder.Reader().Report(animation, "{} has no animation {}", data->Name(), animation.Text());
        });
}

// The pictures of an animation: a list of names, or one name with "#" for the numbers from 1 on.
FrameList ReadFrames(LayoutReader& reader, const LayoutValue& value) {
    std::vector<SpritePtr> frames;
    const LayoutValue sprites = value["sprites"];
    for (size_t i = 0; sprites.IsArray() && i < sprites.Size(); ++i) frames.push_back(reader.ReadSprite(sprites[i]));
    // Empty when the sprites are a list, so only one of the two loops adds frames.
    const std::string pattern = sprites.IsText() ? sprites.Text() : "";
    // "walk#" with a count of 3 gives walk1, walk2 and walk3. Without a count there is one frame,
    // and with 0 or less none. A missing picture keeps its place in the list as an empty sprite.
    for (int i = 1; !pattern.empty() && i <= std::min(value["count"].Int(1), MostFrames); ++i)
        frames.push_back(reader.FindSprite(Text::Replace(pattern, "#", fmt::format("{}", i)), sprites));
    return std::make_shared<const std::vector<SpritePtr>>(std::move(frames));
}

void AddFrames(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    LayoutReader& reader = builder.Reader();
    reader.Expect(value, {"sprites", "count", "speed", "reversible", "stopOnEnd", "startReversing", "nativeSize",
                          "destroyObjectOnEnd", "disableDisplayOnEnd"});
    // An Image from the `image` key is already there, because that key stands earlier in the
    // table.
    if (object.Get<Image>() == nullptr) object.Add<Image>();
    AnimatedImage& animation = object.GetOrAdd<AnimatedImage>();
    // Without sprites the component is only added, and nothing is executed.
    if (!value["sprites"]) return;
    AnimatedImage::Options options;
    options.speed = value["speed"].Float(options.speed);
    options.reversible = value["reversible"].Bool();
    options.stopOnEnd = value["stopOnEnd"].Bool();
    options.startReversing = value["startReversing"].Bool();
    options.alwaysSetNativeSize = value["nativeSize"].Bool();
    options.destroyObjectOnEnd = value["destroyObjectOnEnd"].Bool();
    options.disableDisplayOnEnd = value["disableDisplayOnEnd"].Bool();
    animation.Execute(ReadFrames(reader, value), options);
}

// Finds what `color` and `look` act on. The keys that put a graphic on the object must therefore
// stand before these two in the table; otherwise the value is reported and dropped.
Graphic* GraphicOf(LayoutBuilder& builder, Object& object, const LayoutValue& value) {
    Graphic* graphic = object.Get<Graphic>();
    if (graphic == nullptr) builder.Reader().Report(value, "there is nothing here that could have it");
    return graphic;
}

// Runs after `image`, so on a node with just a picture it wins over a colour inside the image's
// value.
void SetColor(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    if (Graphic* graphic = GraphicOf(builder, object, value)) graphic->SetColor(builder.Reader().ReadColor(value));
}

// False does nothing: it does not take back a target that `hit` inside the image's value has made.
void SetHit(LayoutBuilder&, Object& object, const LayoutNode&, const LayoutValue& value) {
    if (value.Bool()) Pointer::MakeTarget(object);
}

void SetLook(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    LayoutReader& reader = builder.Reader();
    reader.Expect(value, {"kind", "color", "values", "additive"});
    const LayoutValue name = value.IsObject() ? value["kind"] : value;
    const Look::Kind kind = Look::Named(name.Text());
    // Plain is also what an unknown name comes out as, so it counts as found only when it was
    // asked for. After the finding the look is still set, as a plain one.
    if (kind == Look::Kind::Plain && !Text::EqualsIgnoringCase(name.Text(), "plain"))
        reader.Report(name, "there is no look {}", name.Text());
    auto look = std::make_shared<Look>(kind);
    if (value["color"]) look->color = reader.ReadColor(value["color"]);
    // Values beyond those that a look holds are ignored, and those not given keep what the new
    // look starts with.
    for (size_t i = 0; i < std::min(value["values"].Size(), look->values.size()); ++i)
        look->values[i] = value["values"][i].Float();
    look->additive = value["additive"].Bool(look->additive);
    if (Graphic* graphic = GraphicOf(builder, object, value)) graphic->SetLook(std::move(look));
}

void AddTap(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    Button& button = object.GetOrAdd<Button>();
    // Any value that is not an object, such as true, makes a button without further settings.
    if (!value.IsObject()) return;
    builder.Reader().Expect(value, {"hitAlpha", "reflect", "nav"});
    // Needs the picture to be there already, so `tap` must stay behind `image` in the table.
    if (Image* image = object.Get<Image>()) image->SetHitAlpha(value["hitAlpha"].Float());
    // Reflections and neighbours are other nodes, which may be built after this one. Listed nodes
    // without a graphic are passed over.
    builder.Binder().Later([&builder, &button, value] {
        const LayoutValue reflect = value["reflect"], nav = value["nav"];
        for (size_t i = 0; i < reflect.Size(); ++i)
            if (const Object* other = builder.Binder().FindNode(reflect[i]))
                if (Graphic* graphic = other->Get<Graphic>()) button.reflections.emplace_back(graphic);
        builder.Reader().Expect(nav, {"up", "down", "left", "right"});
        // A side that is not named, or whose node is not found, keeps its value. A node without a
        // button is reported and leaves the side empty.
        const auto neighbour = [&](const char* side, Ref<Button>& place) {
            const Object* other = nav[side] ? builder.Binder().FindNode(nav[side]) : nullptr;
            if (other == nullptr) return;
            place = other->Get<Button>();
            if (!place) builder.Reader().Report(nav[side], "{} can't be tapped", other->Name());
        };
        neighbour("up", button.up);
        neighbour("down", button.down);
        neighbour("left", button.left);
        neighbour("right", button.right);
    });
}

// "Class.Operation": the nearest such component on the node or above it.
void BindClick(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    const std::string text = value.Text();
    // Without a dot this is the length of the text, so the whole text is taken as the class.
    // "Menu.Close" gives 4, thus "Menu" and "Close".
    const size_t dot = std::min(text.find('.'), text.size());
    Component* target = builder.Binder().FindAbove(std::string_view(text).substr(0, dot));
    // The start is held within the text, as substr throws beyond its end. "Menu" and "Menu." both
    // give an empty operation.
    const std::string_view operation = std::string_view(text).substr(std::min(dot + 1, text.size()));
    // The button is fetched or made only when component and operation are both found; a wrong
    // value adds nothing to the object.
    if (target == nullptr)
        builder.Reader().Report(value, "no {} here or above", text.substr(0, dot));
    else if (target->GetClass()->FindAction(operation) == nullptr)
        builder.Reader().Report(value, "{} offers no operation {}", target->GetClass()->name, operation);
    else
        object.GetOrAdd<Button>().BindClick(*target, operation);
}

// Rows, columns and cells share one LayoutGroup, so if a node has several of these keys the last
// in the table sets the kind. A plain number gives the spacing alone.
void AddGroup(LayoutBuilder& builder, Object& object, const LayoutValue& value, LayoutGroup::Kind kind) {
    LayoutReader& reader = builder.Reader();
    LayoutGroup& group = object.GetOrAdd<LayoutGroup>();
    group.kind = kind;
    if (value.IsNumber()) group.spacing = value.Vector();
    if (!value.IsObject()) return;
    reader.Expect(value, {"spacing", "padding", "align", "stretch", "fit", "cell", "perLine"});
    // The lower corner holds left and bottom, the upper one right and top.
    const Bounds padding = value["padding"].Sides();
    group.spacing = value["spacing"].Vector();
    group.left = padding.min.x;
    group.bottom = padding.min.y;
    group.right = padding.max.x;
    group.top = padding.max.y;
    // Alignment and cell size keep the group's defaults when they are not given.
    group.align = value["align"].Vector(group.align);
    group.stretchesAcross = value["stretch"].Bool();
    group.fitsToContent = value["fit"].Bool();
    group.cellSize = value["cell"].Vector(group.cellSize);
    group.perLine = value["perLine"].Int();
}

// The table holds plain function pointers, which can't carry a kind, so each kind gets a function
// of its own.
template <LayoutGroup::Kind kind>
void AddGroup(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    AddGroup(builder, object, value, kind);
}

void AddList(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    LayoutReader& reader = builder.Reader();
    reader.Expect(value, {"vertical", "perLine", "spacing", "before", "after", "side", "item"});
    ListView& list = object.GetOrAdd<ListView>();
    object.GetOrAdd<Mask>();
    list.vertical = value["vertical"].Bool(true);
    list.perLine = value["perLine"].Int(1);
    list.spacing = value["spacing"].Vector();
    list.before = value["before"].Float();
    list.after = value["after"].Float();
    list.side = value["side"].Float();
    // This node is made here and not described by the layout. It fills the list, and the list
    // keeps a pointer to it.
    Object& content = Object::Create("content", &object);
    content.Rect().Fill();
    list.content = &content;
    // The template is built below the list itself, beside the content and not in it.
    list.rowTemplate = builder.BuildNode(value["item"], &object, "item");
}

// Passes the whole value on as JSON. The hook is looked up when the deferred work runs, and
// without one the key has no effect.
void SetUpPhone(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    builder.Binder().Later([&object, value] {
        if (LayoutFile::Assets().phoneSetup) LayoutFile::Assets().phoneSetup(object, value.ToJson());
    });
}

void SetUpSafeArea(LayoutBuilder& builder, Object& object, const LayoutNode&, const LayoutValue& value) {
    builder.Binder().Later([&object, value] {
        if (LayoutFile::Assets().safeArea) LayoutFile::Assets().safeArea(object, value.ToJson());
    });
}

// The node's object plays no part: the binder gets only the value.
void SetFields(LayoutBuilder& builder, Object&, const LayoutNode&, const LayoutValue& value) {
    builder.Binder().Set(value);
}

// The order is part of the behaviour, as LayoutReader::Read sorts by the address of these entries.
// Put a key behind those whose components it needs, as `frames` behind `image`. Keys without a
// function are read elsewhere, like `font` in AddText, but must be listed too, or they are
// reported as unknown.
constexpr LayoutKey Keys[] = {
    // How a node is put together.
    {"name"},
    {"id"},
    {"part"},
    {"with"},
    {"parameters"},
    {"style"},
    {"change", true},
    {"platforms"},
    {"repeat"},
    {"on"},
    {"children", true},
    // Where it stands.
    {"anchor"},
    {"pivot"},
    {"pos"},
    {"size"},
    {"inset"},
    {"scale"},
    {"rot"},
    {"poses"},
    // How its text looks.
    {"font"},
    {"fontSize"},
    {"auto"},
    {"align"},
    {"wrap"},
    {"overflow"},
    {"tags"},
    // What it is.
    {"is", true, AddClasses},
    {"canvas", false, AddCanvas},
    {"group", false, AddElement<Group>},
    {"mask", false, AddElement<Mask>},
    {"view", false, AddElement<View>},
    {"image", false, AddImage},
    {"text", false, AddText},
    {"skeleton", false, AddSkeleton},
    {"frames", false, AddFrames},
    {"color", false, SetColor},
    {"hit", false, SetHit},
    {"look", false, SetLook},
    {"tap", false, AddTap},
    {"click", false, BindClick},
    {"slider", false, AddWidget<Slider>},
    {"toggle", false, AddWidget<Toggle>},
    {"input", false, AddWidget<TextField>},
    {"list", false, AddList},
    {"row", false, AddGroup<LayoutGroup::Kind::Row>},
    {"column", false, AddGroup<LayoutGroup::Kind::Column>},
    {"cells", false, AddGroup<LayoutGroup::Kind::Grid>},
    {"element", false, AddElement<LayoutElement>},
    {"audio", false, AddElement<AudioSource>},
    {"set", true, SetFields},
    {"safeArea", false, SetUpSafeArea},
    {"phone", false, SetUpPhone},
};

}  // namespace

const LayoutKey* LayoutKey::Find(std::string_view name) {
    // Built at the first call. The names are views of literals, so they stay valid.
    static const auto byName = [] {
        std::unordered_map<std::string_view, const LayoutKey*> table;
        for (const LayoutKey& key : Keys) table.emplace(key.name, &key);
        return table;
    }();
    // A name has one address, so callers may compare keys by pointer. Null means that there is no
    // such key.
    const auto found = byName.find(name);
    return found == byName.end() ? nullptr : found->second;
}
