/*
 * Gathers what counts for a layout node from its own keys, changes from outside, styles and
 * fragments, and turns names into colours, sizes, pictures and other assets. Read collects the
 * layers from the closest to the farthest, keeps the first value of each key unless the key adds
 * up, and sorts the result into the order of application. Scopes hold the parameters of fragments.
 * Problems do not stop the reading; they are kept as findings, which get their node from SetNode
 * and are handed over by TakeFindings.
 */
#include "engine/interface/LayoutReader.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "engine/interface/LayoutKey.h"

namespace {

// Fragments that stand in one another deeper than this contain themselves.
constexpr int DeepestFragment = 20;

// The name under which the theme is loaded, and the source of what is read from it.
constexpr std::string_view ThemeName = "theme";

// Shown in place of a picture that is missing: nothing.
const SpritePtr& EmptySprite() {
    static const SpritePtr empty = std::make_shared<Sprite>();
    return empty;
}

// Names from the topmost object down, like "screen/panel/button"; empty for null.
std::string PathOf(const Object* object) {
    std::string path;
    for (; object != nullptr; object = object->Parent())
        path = path.empty() ? object->Name() : object->Name() + "/" + path;
    return path;
}

}  // namespace

LayoutReader::LayoutReader(std::string_view name) : name_(name) {
    if (LayoutFile::Assets().layout) theme_ = LayoutFile::Assets().layout(ThemeName);
    // Values and this pointer refer to scopes by address, so scopes_ must not move its elements
    // when it grows.
    themeScope_ = &scopes_.emplace_back(std::string(ThemeName), missing_);
}

// A fragment that is built by itself has what it says of its parameters.
LayoutValue LayoutReader::Root(const Json& layout) {
    LayoutScope& scope = scopes_.emplace_back(name_, missing_);
    const Json defaults = layout["parameters"];
    for (const auto& [parameter, value] : defaults.Members()) scope.Set(parameter, {value, *themeScope_});
    return {layout, scope};
}

LayoutScope& LayoutReader::OpenScope(const LayoutScope& outer) {
    return scopes_.emplace_back(outer.Source(), missing_, &outer);
}

// Each change gets a mark per node it names, so that PopChanges can tell which were not used.
void LayoutReader::PushChanges(const std::vector<LayoutValue>& changes) {
    for (const LayoutValue& change : changes) changes_.push_back({change, std::vector<bool>(change.Size())});
}

// The count must be the number of changes pushed last, and no more than there are.
void LayoutReader::PopChanges(size_t count) {
    for (size_t i = changes_.size() - count; i < changes_.size(); ++i)
        for (size_t at = 0; at < changes_[i].used.size(); ++at)
            if (!changes_[i].used[at])
                Report(changes_[i].value[at], "there is no node {} to change", changes_[i].value.KeyAt(at));
    changes_.resize(changes_.size() - count);
}

// What is said from outside comes before what the node says itself, the outermost first.
bool LayoutReader::AddChanges(LayoutNode& node, const std::string& id, const std::string& name) {
    bool changed = false;
    for (Changes& changes : changes_)
        for (size_t i = 0; i < changes.value.Size(); ++i) {
            const std::string_view key = changes.value.KeyAt(i);
            if (key != id && key != name) continue;
            changes.used[i] = changed = true;
            AddLayers(node, changes.value[i], 0);
        }
    return changed;
}

// Later layers are weaker here: a key that is already set is not replaced, unless it adds up.
LayoutNode LayoutReader::Read(const LayoutValue& written) {
    isReading_ = true;
    LayoutNode node;
    AddLayers(node, written, 0);
    LayoutNode changed;
    // The id and name may come from a style or fragment, so the node is read once to learn them.
    // If a change matches, it is read again beneath the changes.
    if (!changes_.empty() && AddChanges(changed, node.Id(), node["name"].Text())) {
        AddLayers(changed, written, 0);
        node = std::move(changed);
    }
    // Every element has the style of its name beneath all others.
    const Json styles = theme_["styles"];
    // The count is taken before the loop, as AddLayers appends to the same entries. Keys that come
    // in with these styles do not bring further ones.
    for (size_t i = 0, count = node.entries_.size(); i < count; ++i) {
        const LayoutKey& key = *node.entries_[i].key;
        if (key.apply != nullptr && styles.Has(key.name)) AddLayers(node, {styles[key.name], *themeScope_}, 1);
    }
    // In the order of the table; where values add up, those closest to the node come last.
    std::ranges::reverse(node.entries_);
    // Compares pointers into the table of LayoutKey. The sort must be stable to keep the reversed
    // order among equal keys.
    std::ranges::stable_sort(node.entries_, {}, &LayoutNode::Entry::key);
    return node;
}

// The node's keys win over its styles, an earlier style over a later one, and all of them over the
// fragment. Styles and fragments both count towards the depth.
void LayoutReader::AddLayers(LayoutNode& node, const LayoutValue& written, int depth) {
    if (depth > DeepestFragment) {
        Report(written, "contains itself");
        return;
    }
    AddKeys(node, written);
    const LayoutValue style = written["style"];
    if (style.IsArray()) {
        for (size_t i = 0; i < style.Size(); ++i) AddStyle(node, style[i], depth);
    } else if (style) {
        AddStyle(node, style, depth);
    }
    if (written["part"]) AddFragment(node, written, depth);
}

void LayoutReader::AddStyle(LayoutNode& node, const LayoutValue& name, int depth) {
    // Styles come from the theme alone and are read in its scope, not in that of the node.
    const Json style = theme_["styles"][name.Text()];
    if (style)
        AddLayers(node, {style, *themeScope_}, depth + 1);
    else
        Report(name, "there is no style {}", name.Text());
}

void LayoutReader::AddFragment(LayoutNode& node, const LayoutValue& written, int depth) {
    const LayoutValue fragment = Fragment(written["part"], written["with"]);
    if (fragment) AddLayers(node, fragment, depth + 1);
}

LayoutValue LayoutReader::Fragment(const LayoutValue& name, const LayoutValue& with) {
    const std::string part = name.Text();
    // A part of the theme hides a layout of the same name.
    Json fragment = theme_["parts"][part];
    const std::string source(fragment ? ThemeName : part);
    if (!fragment && LayoutFile::Assets().layout) fragment = LayoutFile::Assets().layout(part);
    if (!fragment.IsObject()) {
        Report(name, "there is no part {}", part);
        return {};
    }
    LayoutScope& scope = scopes_.emplace_back(source, missing_);
    // What the node gives goes in first, so that defaults fill only the gaps. The scope has no
    // outer one.
    for (size_t i = 0; i < with.Size(); ++i) scope.Set(with.KeyAt(i), with[i]);
    const Json defaults = fragment["parameters"];
    for (const auto& [parameter, value] : defaults.Members())
        if (!scope.Has(parameter)) scope.Set(parameter, {value, *themeScope_});
    for (size_t i = 0; i < with.Size(); ++i)
        if (!defaults.Has(with.KeyAt(i))) Report(with[i], "part {} has no parameter {}", part, with.KeyAt(i));
    return {fragment, scope};
}

void LayoutReader::AddKeys(LayoutNode& node, const LayoutValue& layer) {
    for (size_t i = 0; i < layer.Size(); ++i) {
        const std::string_view name = layer.KeyAt(i);
        const LayoutKey* key = LayoutKey::Find(name);
        if (key == nullptr) {
            Report(layer[i], "unknown key {}", name);
            continue;
        }
        // Layers arrive closest first, so a value that is already there wins.
        const bool isNew = std::ranges::find(node.entries_, key, &LayoutNode::Entry::key) == node.entries_.end();
        if (isNew || key->addsUp) node.entries_.push_back({key, layer[i]});
    }
}

Color LayoutReader::ReadColor(const LayoutValue& value) {
    const std::string text = value.Text();
    // A name in the theme comes before a hex value. If neither fits, the default colour is
    // returned.
    const Json named = theme_["colors"][text];
    if (const auto color = Color::FromHex(named ? named.Text() : std::string_view(text))) return *color;
    Report(value, "{} is no colour", text);
    return {};
}

float LayoutReader::ReadTextSize(const LayoutValue& value) {
    if (value.IsNumber()) return value.Float();
    const Json named = theme_["textSizes"][value.Text()];
    if (!named) Report(value, "there is no text size {}", value.Text());
    // 36 stands in for a name that is unknown.
    return named.Float(36);
}

SpritePtr LayoutReader::FindSprite(const std::string& name, const LayoutValue& where) {
    // An empty name means no picture and gives null without a finding. A missing picture gives the
    // shared empty sprite, which is not null.
    if (name.empty()) return nullptr;
    SpritePtr sprite = LayoutFile::Assets().sprite ? LayoutFile::Assets().sprite(name) : nullptr;
    if (sprite != nullptr) return sprite;
    Report(where, "there is no picture {}", name);
    return EmptySprite();
}

std::shared_ptr<Sound> LayoutReader::ReadSound(const LayoutValue& value) {
    const std::string name = value.Text();
    // As with fonts and skeletons, null comes back both for an empty name and for a missing asset,
    // but only the latter is reported.
    if (name.empty()) return nullptr;
    auto sound = LayoutFile::Assets().sound ? LayoutFile::Assets().sound(name) : nullptr;
    if (sound == nullptr) Report(value, "there is no sound {}", name);
    return sound;
}

std::shared_ptr<FontAsset> LayoutReader::ReadFont(const LayoutValue& value) {
    const std::string name = value.Text();
    if (name.empty()) return nullptr;
    auto font = LayoutFile::Assets().font ? LayoutFile::Assets().font(name) : nullptr;
    if (font == nullptr) Report(value, "there is no font {}", name);
    return font;
}

std::shared_ptr<SkeletonData> LayoutReader::ReadSkeleton(const LayoutValue& value) {
    const std::string name = value.Text();
    if (name.empty()) return nullptr;
    auto skeleton = LayoutFile::Assets().skeleton ? LayoutFile::Assets().skeleton(name) : nullptr;
    if (skeleton == nullptr) Report(value, "there is no skeleton {}", name);
    return skeleton;
}

std::string LayoutReader::ReadText(const LayoutValue& value) {
    if (!value.IsObject()) return value.Text();
    Expect(value, {"file", "line"});
    const std::string file = value["file"].Text();
    const int line = value["line"].Int();
    std::optional<std::string> text;
    if (LayoutFile::Assets().text) text = LayoutFile::Assets().text(file, line);
    // A text that is found but empty is no finding.
    if (!text) Report(value, "there is no text {} line {}", file, line);
    return text.value_or("");
}

// Callers cast the index to an enum, so the order of the names matters.
int LayoutReader::ReadChoice(const LayoutValue& value, std::initializer_list<std::string_view> names) {
    const std::string text = value.Text();
    const auto found = std::ranges::find(names, text);
    if (found != names.end()) return static_cast<int>(found - names.begin());
    Report(value, "{} is none of {}", text, fmt::join(names, ", "));
    return 0;
}

void LayoutReader::Expect(const LayoutValue& object, std::initializer_list<std::string_view> members) {
    // Values that are no objects pass, which lets a key take a short form too.
    for (size_t i = 0; object.IsObject() && i < object.Size(); ++i)
        if (std::ranges::find(members, object.KeyAt(i)) == members.end())
            Report(object[i], "unknown key {}", object.KeyAt(i));
}

void LayoutReader::SetNode(const Object* object) {
    node_ = object;
    // Read runs before the node's object is known. The first call after it gives the findings made
    // meanwhile their path; later calls only switch the node.
    if (!std::exchange(isReading_, false)) return;
    for (Finding& finding : findings_)
        if (finding.node.empty()) finding.node = PathOf(object);
}

void LayoutReader::Add(const LayoutValue& where, std::string text) {
    // A value that doesn't know its place is listed under the layout's name.
    const std::string place = where.Where();
    findings_.push_back({place.empty() ? name_ : place, isReading_ ? "" : PathOf(node_), std::move(text)});
}

std::vector<std::string> LayoutReader::TakeFindings() {
    std::vector<std::string> lines;
    // Both lists are emptied, so nothing is told twice.
    for (const Finding& finding : std::exchange(findings_, {}))
        lines.push_back(fmt::format("{} {}: {}", finding.place, finding.node, finding.text));
    for (const std::string& name : std::exchange(missing_, {}))
        lines.push_back(fmt::format("{}: nobody gives a value for {{{}}}", name_, name));
    return lines;
}
