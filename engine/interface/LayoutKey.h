#pragma once

#include <string_view>

class LayoutBuilder;
class LayoutNode;
class LayoutValue;
class Object;

// A key that nodes of a layout may have. Those that put something on the node's object do it with `apply`, in the order
// of the table.
struct LayoutKey {
    std::string_view name;
    // What styles, fragments and the node itself give is taken together; for other keys the closest one counts.
    bool addsUp = false;
    void (*apply)(LayoutBuilder& builder, Object& object, const LayoutNode& node, const LayoutValue& value) = nullptr;

    static const LayoutKey* Find(std::string_view name);
};
