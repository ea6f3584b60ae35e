/*
 * Applies the "phone" settings of a layout node to its object. Each setting is a row in the
 * Options table, which pairs its name with a function; Apply first reports the names that have no
 * row, and then, on mobile platforms only, walks the table and runs the rows that the settings
 * contain. Settings for a component the object lacks do nothing. A new setting needs only a new
 * row, put where its turn should come.
 */
#include "game/ui/screen/OnMobileAutoSetup.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/interface/LayoutFile.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "game/core/Configuration.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

Vec2 ReadPair(const Json& value) {
    // A single number serves for both axes: 1.2 reads as (1.2, 1.2), and [0, 40] as (0, 40).
    return value.IsArray() ? Vec2{value[0].Float(), value[1].Float()} : Vec2{value.Float(), value.Float()};
}

Object* FindNear(Object& object, std::string_view name) {
    // Searches from the object itself, then from its parent, and so on to the root. That way a
    // name used in several places leads to the one in the closest common branch.
    for (Object* at = &object; at != nullptr; at = at->Parent()) {
        if (Object* found = at->FindDeep(name)) return found;
    }
    Log::Error("[OnMobileAutoSetup] {} knows no node {}", object.Name(), name);
    return nullptr;
}

void SetActive(Object& object, const Json& names, bool active) {
    for (const Json& name : names) {
        // A name that isn't found is logged by FindNear and skipped; the others still take effect.
        if (Object* found = FindNear(object, name.Text())) found->SetActive(active);
    }
}

void DisableComponents(Object& object, const Json& classes) {
    for (const auto& component : object.Components()) {
        const ComponentClass* known = component->GetClass();
        for (const Json& name : classes) {
            // Switches off every component of that class, not just the first. A class name that
            // fits none passes without a message.
            if (known != nullptr && known->name == name.Text()) component->SetEnabled(false);
        }
    }
}

void Match(Object& object, const Json& match) {
    const ServiceMobile::ResolutionProfile* profile = ServiceMobile::ComputeCurrentResolutionProfile();
    Canvas* canvas = object.Get<Canvas>();
    // All three are needed: a canvas on this very object, a profile for the screen, and the tag in
    // that profile.
    if (canvas == nullptr || profile == nullptr || !profile->HasTag(match["tag"].Text())) return;
    canvas->ScaleToMatch(match["value"].Float());
}

// Runs the change on the object's component of type T, or does nothing if it has none.
template <class T, class Change>
void With(Object& object, Change change) {
    if (T* component = object.Get<T>()) change(*component);
}

struct Option {
    std::string_view name;
    void (*apply)(Object& object, const Json& value);
};

// The order of the rows is the order of application, and some rows depend on it. "scale" sets and
// "multiplyScale" multiplies what is there, so 1.2 and then 0.5 end at 0.6; the other way round
// the factor would be lost.
constexpr Option Options[] = {
    {"touchable", [](Object& o, const Json&) { With<Canvas>(o, [](Canvas& c) { c.SetTouchable(true); }); }},
    {"group", [](Object& o, const Json&) { With<Group>(o, [](Group& g) { g.SetEnabled(true); }); }},
    {"blocksTouches", [](Object& o, const Json&) { With<Group>(o, [](Group& g) { g.SetBlocksTouches(true); }); }},
    {"scale", [](Object& o, const Json& value) { o.Rect().SetScale(ReadPair(value)); }},
    {"multiplyScale", [](Object& o, const Json& value) { o.Rect().SetScale(o.Rect().Scale() * ReadPair(value)); }},
    {"pos", [](Object& o, const Json& value) { o.Rect().SetPosition(ReadPair(value)); }},
    {"on", [](Object& o, const Json& value) { o.SetActive(value.Bool()); }},
    {"show", [](Object& o, const Json& value) { SetActive(o, value, true); }},
    {"hide", [](Object& o, const Json& value) { SetActive(o, value, false); }},
    {"disable", DisableComponents},
    {"pivot", [](Object& o, const Json& value) { o.Rect().SetPivot(ReadPair(value)); }},
    {"anchorMax", [](Object& o, const Json& value) { o.Rect().SetAnchors(o.Rect().AnchorMin(), ReadPair(value)); }},
    {"anchorMin", [](Object& o, const Json& value) { o.Rect().SetAnchors(ReadPair(value), o.Rect().AnchorMax()); }},
    {"size", [](Object& o, const Json& value) { o.Rect().SetSizeOffset(ReadPair(value)); }},
    {"preferred",
     [](Object& o, const Json& v) { With<LayoutElement>(o, [&v](auto& e) { e.preferred = ReadPair(v); }); }},
    {"match", Match},
    {"expand", [](Object& o, const Json&) { With<Canvas>(o, [](Canvas& c) { c.ScaleToFit(); }); }},
    {"sprite",
     [](Object& o, const Json& value) {
         // If no sprite is found by that name, the image keeps the one it has.
         const SpritePtr sprite = LayoutFile::Assets().sprite(value.Text());
         if (sprite != nullptr) With<Image>(o, [&sprite](Image& image) { image.SetSprite(sprite); });
     }},
};

}  // namespace

void OnMobileAutoSetup::Apply(Object& object, const Json& settings) {
    for (const auto& [name, value] : settings.Members()) {
        // Checked before the platform is, so a misspelt setting is reported on a desktop too. It
        // is only logged, and the remaining settings still apply.
        if (std::ranges::find(Options, name, &Option::name) == std::end(Options)) {
            Log::Error("[OnMobileAutoSetup] {}: there is no setting {}", object.Name(), name);
        }
    }
    if (!Configuration::IsGameplayPlatformMobile()) return;
    // Goes through the table rather than the settings, which is what makes the order in the file
    // irrelevant.
    for (const Option& option : Options) {
        if (settings.Has(option.name)) option.apply(object, settings[option.name]);
    }
}
