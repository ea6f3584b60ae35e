#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/interface/LayoutReader.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Fills the declared fields of a layout's components: references by the ids of the nodes below them, everything else,
// and references to nodes elsewhere, by what the layout sets. Fields are set when all nodes are there.
class LayoutBinder {
  public:
    explicit LayoutBinder(LayoutReader& reader) : reader_(reader) {}

    // Nodes come and go in tree order.
    void Enter(Object& object, const LayoutNode& node);
    void Leave();
    int Depth() const { return depth_; }  // how many nodes are around

    // From here on ids below the present node fill the component's fields. `isWhole`: what stays unfilled is a finding.
    void Offer(Component& component, bool isWhole);
    // Fills the nearest field of that name above the present node with it; "slots[]" adds to a list.
    void Fill(const LayoutValue& id);
    void AddPoses(const LayoutValue& poses);

    // Sets fields of one component of the present node, or of all that have them.
    void Set(Component& component, const LayoutValue& fields) { settings_.push_back({present_, &component, fields}); }
    void SetFirst(Component& component, const LayoutValue& value);  // the first one it declares
    void Set(const LayoutValue& fields) { settings_.push_back({present_, nullptr, fields}); }
    // Runs when all fields are set, with the present node.
    void Later(std::function<void()> call) { later_.push_back({present_, std::move(call)}); }

    // The node that a name or an id means to the present one: itself for ".", else the nearest, those within it first.
    // "a/b" goes on to a descendant. None is a finding.
    Object* FindNode(const LayoutValue& reference);
    // The nearest component of that class on the present node or above it.
    Component* FindAbove(std::string_view className) const;

    void Finish();

  private:
    struct Node {
        Object* object;
        std::string id;
        int parent;
        int end = 0;  // behind its last descendant
    };
    struct Offered {
        int node;
        Component* component;
        bool isWhole;
        std::vector<int> counts;  // how often each field was filled
    };
    struct Setting {
        int node;
        Component* component;
        LayoutValue fields;
    };
    struct Pose {
        int node;
        std::string name;
        Vec2 position;
        Vec2 scale;
        float rotation;
    };

    void GoTo(int node);
    void Apply(const Setting& setting);
    void SetField(Component& component, const Field& field, const LayoutValue& value);
    bool SetValue(Component& component, const Field& field, const LayoutValue& value);
    bool Bind(Component& component, const Field& field, Object& object, const LayoutValue& where);
    void Count(Component& component, const Field& field);
    void BindPoses(Component& component, const Field& field, const LayoutValue& name);
    std::vector<Pose> PosesNamed(std::string_view name) const;
    Object* FindWithin(const Node& node, std::string_view name) const;
    void CheckWhole(const Offered& offered);

    LayoutReader& reader_;
    std::vector<Node> nodes_;
    int present_ = -1;
    int depth_ = 0;
    std::vector<Offered> offered_;
    std::vector<Setting> settings_;
    std::vector<std::pair<int, std::function<void()>>> later_;
    std::vector<Pose> poses_;
};
