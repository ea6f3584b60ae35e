#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/interface/LayoutBinder.h"
#include "engine/interface/LayoutReader.h"
#include "engine/scene/Object.h"

// Makes the objects of one layout. They stay inactive, so that nothing begins before everything is in place.
class LayoutBuilder {
  public:
    explicit LayoutBuilder(std::string_view name) : name_(name), reader_(name), binder_(reader_) {}

    // None when the layout is no node, or not for this platform.
    Object* Build(const Json& layout, Object* parent);
    // Whether the finished layout is to be shown at once.
    bool IsOn() const { return isOn_; }

    // A node inside the present one, with a name for when it has none. `shift` is added to its position.
    Object* BuildNode(const LayoutValue& written, Object* parent, std::string_view name, Vec2 shift = {});

    LayoutReader& Reader() { return reader_; }
    LayoutBinder& Binder() { return binder_; }

  private:
    void BuildChildren(Object& object, const LayoutNode& node);
    void Repeat(Object& object, const LayoutValue& child);
    bool IsForThisPlatform(const LayoutValue& platforms);

    std::string name_;
    LayoutReader reader_;
    LayoutBinder binder_;
    bool isOn_ = true;
};
