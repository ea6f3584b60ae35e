#pragma once

#include <fmt/format.h>

#include <deque>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Json.h"
#include "engine/interface/LayoutFile.h"
#include "engine/interface/LayoutNode.h"
#include "engine/interface/LayoutScope.h"
#include "engine/interface/LayoutValue.h"

// Reads one layout: puts its nodes together from what they say, the theme and the fragments, finds the colours,
// pictures and sounds that they name, and collects everything that is wrong.
class LayoutReader {
  public:
    explicit LayoutReader(std::string_view name);

    LayoutValue Root(const Json& layout);
    LayoutNode Read(const LayoutValue& written);

    // A scope for one turn of a repetition.
    LayoutScope& OpenScope(const LayoutScope& outer);

    // Changes that a fragment's owner makes to nodes inside it, by their ids.
    void PushChanges(const std::vector<LayoutValue>& changes);
    void PopChanges(size_t count);

    // What values name. Something missing is a finding and gives what shows nothing.
    Color ReadColor(const LayoutValue& value);
    float ReadTextSize(const LayoutValue& value);
    SpritePtr ReadSprite(const LayoutValue& value) { return FindSprite(value.Text(), value); }
    SpritePtr FindSprite(const std::string& name, const LayoutValue& where);
    std::shared_ptr<Sound> ReadSound(const LayoutValue& value);
    std::shared_ptr<FontAsset> ReadFont(const LayoutValue& value);
    std::shared_ptr<SkeletonData> ReadSkeleton(const LayoutValue& value);
    std::string ReadText(const LayoutValue& value);
    // The place of a value in a list of names; the first for an unknown one.
    int ReadChoice(const LayoutValue& value, std::initializer_list<std::string_view> names);

    // Findings for members that an object may not have.
    void Expect(const LayoutValue& object, std::initializer_list<std::string_view> members);
    template <class... Args>
    void Report(const LayoutValue& where, fmt::format_string<Args...> text, Args&&... args) {
        Add(where, fmt::format(text, std::forward<Args>(args)...));
    }
    // The node that findings tell of from here on, and those of the latest Read.
    void SetNode(const Object* object);
    std::vector<std::string> TakeFindings();

  private:
    struct Finding {
        std::string place;  // file and line
        std::string node;   // its path
        std::string text;
    };
    // Keys for nodes by their ids, and which of them have found their node.
    struct Changes {
        LayoutValue value;
        std::vector<bool> used;
    };

    bool AddChanges(LayoutNode& node, const std::string& id, const std::string& name);
    void AddLayers(LayoutNode& node, const LayoutValue& written, int depth);
    void AddStyle(LayoutNode& node, const LayoutValue& name, int depth);
    void AddFragment(LayoutNode& node, const LayoutValue& written, int depth);
    void AddKeys(LayoutNode& node, const LayoutValue& layer);
    LayoutValue Fragment(const LayoutValue& name, const LayoutValue& with);
    void Add(const LayoutValue& where, std::string text);

    std::string name_;
    const Object* node_ = nullptr;
    bool isReading_ = false;  // the node has no object yet
    std::vector<Finding> findings_;
    std::vector<std::string> missing_;
    std::deque<LayoutScope> scopes_;
    std::vector<Changes> changes_;
    Json theme_;
    const LayoutScope* themeScope_ = nullptr;
};
