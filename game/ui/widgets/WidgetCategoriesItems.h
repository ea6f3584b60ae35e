#pragma once

#include <array>
#include <functional>
#include <vector>

#include "engine/scene/Canvas.h"
#include "game/ui/widgets/UIWidget.h"

// The bar of the six kinds of items.
class WidgetCategoriesItems : public Registered<WidgetCategoriesItems, UIWidget> {
  public:
    static void Declare(Fields<WidgetCategoriesItems>& fields);
    static constexpr std::array<std::string_view, 6> categoryNames{"consumable", "trap", "core",
                                                                   "shard",      "food", "key"};

    void ActivateControl();
    // Pale, and without the arrows that name its buttons.
    void DeactivateControl(float alpha = 0.8f);
    void Reset();
    void UpdateControl();
    void SetCategory(int32_t index);
    // Leaves one category only.
    void Lock(int32_t index);
    std::string_view GetCategory() const { return categoryNames[static_cast<size_t>(index_)]; }
    void RefreshCursor();

    std::function<void()> action_categoryChanged;

    std::vector<Ref<Object>> buttons;  // each with an "icon"
    Ref<Object> cursor, leftArrow, rightArrow;
    Ref<Group> group;

  private:
    void ShowArrows(bool isShown);
    int32_t FindTapped() const;  // -1 for none
    int32_t index_ = 0;
};
