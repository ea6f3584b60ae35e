/*
 * Looks up what LayoutReader has gathered for a node, by a plain search through its sorted
 * entries.
 */
#include "engine/interface/LayoutNode.h"

#include "engine/interface/LayoutKey.h"

// For a key that adds up this is the value farthest from the node; All gives the rest.
LayoutValue LayoutNode::operator[](std::string_view key) const {
    for (const Entry& entry : entries_)
        if (entry.key->name == key) return entry.value;
    return {};
}

std::vector<LayoutValue> LayoutNode::All(std::string_view key) const {
    std::vector<LayoutValue> values;
    for (const Entry& entry : entries_)
        if (entry.key->name == key) values.push_back(entry.value);
    return values;
}

std::string LayoutNode::Id() const {
    std::string id = (*this)["id"].Text();
    // "rows[]" becomes "rows".
    if (id.ends_with("[]")) id.resize(id.size() - 2);
    return id;
}

std::string LayoutNode::Name(std::string_view otherwise) const {
    if (const LayoutValue name = (*this)["name"]) return name.Text();
    const std::string id = Id();
    return id.empty() ? std::string(otherwise) : id;
}
