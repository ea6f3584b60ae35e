/*
 * Turns the JSON of a layout into a tree of inactive objects, depth first. BuildNode reads a node,
 * creates and equips its object and goes on to BuildChildren, which comes back to it directly or,
 * for repeated children, through Repeat. The depth is counted by the binder, so each Enter needs
 * its Leave. A node that can't be built becomes a finding and is left out, while its siblings go
 * on.
 */
#include "engine/interface/LayoutBuilder.h"

#include <algorithm>

#include "engine/interface/LayoutKey.h"
#include "engine/interface/LayoutPlace.h"

namespace {

// No screen is that large: more is a slip of the pen, or a damaged file.
constexpr int DeepestNode = 100;
constexpr int MostTurns = 2000;

}  // namespace

Object* LayoutBuilder::Build(const Json& layout, Object* parent) {
    Object* root = BuildNode(reader_.Root(layout), parent, name_);
    binder_.Finish();
    return root;
}

Object* LayoutBuilder::BuildNode(const LayoutValue& written, Object* parent, std::string_view name, Vec2 shift) {
    if (!written.IsObject()) {
        reader_.Report(written, "a node is an object in braces");
        return nullptr;
    }
    // Depth counts the nodes around this one, so a node with 100 around it is still built and one
    // with 101 is not.
    if (binder_.Depth() > DeepestNode) {
        reader_.Report(written, "lies too deep");
        return nullptr;
    }
    if (!IsForThisPlatform(written["platforms"])) return nullptr;
    const LayoutNode node = reader_.Read(written);
    if (!IsForThisPlatform(node["platforms"])) return nullptr;  // said by its part or style

    // Asked before Enter, which raises the depth.
    const bool isRoot = binder_.Depth() == 0;
    Object& object = Object::CreateInactive(node.Name(name), parent);
    binder_.Enter(object, node);
    for (const LayoutNode::Entry& entry : node.Entries())
        if (entry.key->apply != nullptr && entry.value) entry.key->apply(*this, object, node, entry.value);
    LayoutPlace::Apply(reader_, object, node, shift);
    // Poses copy from the rectangle what they don't say themselves, so they come after the
    // placing.
    if (node["poses"]) binder_.AddPoses(node["poses"]);
    if (node["id"]) binder_.Fill(node["id"]);
    BuildChildren(object, node);
    binder_.Leave();

    // The root's wish is only remembered, since switching it on here would start the objects
    // before the fields are set. The others can take theirs at once under the inactive root.
    const bool isOn = node["on"].Bool(true);
    if (isRoot)
        isOn_ = isOn;
    else
        object.SetActive(isOn);
    return &object;
}

void LayoutBuilder::BuildChildren(Object& object, const LayoutNode& node) {
    const std::vector<LayoutValue> changes = node.All("change");
    reader_.PushChanges(changes);
    for (const LayoutValue& children : node.All("children"))
        for (size_t i = 0; i < children.Size(); ++i) {
            if (children[i]["repeat"])
                Repeat(object, children[i]);
            else
                BuildNode(children[i], &object, "node");
        }
    reader_.PopChanges(changes.size());
}

void LayoutBuilder::Repeat(Object& object, const LayoutValue& child) {
    const LayoutValue repeat = child["repeat"];
    reader_.Expect(repeat, {"count", "over", "from", "perLine", "step"});
    const LayoutValue over = repeat["over"];
    // The length of `over` goes before a count, which may stand in braces or alone. Zero or less
    // makes no nodes.
    const int count = over ? static_cast<int>(over.Size()) : repeat.IsObject() ? repeat["count"].Int() : repeat.Int();
    if (count > MostTurns) {
        reader_.Report(repeat, "{} times is too often", count);
        return;
    }
    const int perLine = repeat["perLine"].Int(count);
    const Vec2 step = repeat["step"].Vector();
    for (int i = 0; i < count; ++i) {
        LayoutScope& turn = reader_.OpenScope(child.Scope());
        turn.Set("i", turn.Number(repeat["from"].Int() + i));
        if (over) turn.Set("it", over[i]);
        const Vec2 cell{static_cast<float>(i % std::max(1, perLine)), static_cast<float>(i / std::max(1, perLine))};
        BuildNode(child.In(turn), &object, "node", step * cell);
    }
}

bool LayoutBuilder::IsForThisPlatform(const LayoutValue& platforms) {
    const auto& isPlatform = LayoutFile::Assets().isPlatform;
    if (!platforms || !isPlatform) return true;
    if (!platforms.IsArray()) return isPlatform(platforms.Text());
    for (size_t i = 0; i < platforms.Size(); ++i)
        if (isPlatform(platforms[i].Text())) return true;
    return false;
}
