#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Canvas.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "game/ui/UIVisorBlock.h"

// The frame around the screens of a menu: a header with an icon and a title above, and below what the buttons do. Each
// menu has one and its screens change it. Phones have no hints.
class UIVisor : public Registered<UIVisor> {
  public:
    static void Declare(Fields<UIVisor>& fields);

    // A button and what it does: a string file and its line. Capitals in the button's name don't matter.
    struct BlockDefinition {
        std::string type;
        std::pair<std::string, int32_t> text;
        bool operator==(const BlockDefinition&) const = default;
    };
    // A visor of the screen's own, sliding in with that header. None when its template is missing.
    static UIVisor* Open(Object& screen, int sortingOrder, std::string_view icon, std::string_view file, int32_t line);
    void SetHeader(std::string_view icon, std::string_view file, int32_t line);
    void ClearHeader();
    // Their bar stays when they are replaced, so it doesn't blink with every step of a cursor.
    void SetBottomBlocks(const std::vector<BlockDefinition>& definitions);
    void ClearBottomBlocks();

    // Header and hints are set after it was shown: it comes empty.
    void Show();
    void Hide();
    void ResetToDeactivated();
    void ResetToActivated();
    void Kill();
    void SetSortingOrder(int order) { mainCanvas->SetOrder(order); }

    // Record where header and hints stand, while a layout is made.
    void SerializeActivatedPositions() { Record(serializedActivatedPositions); }
    void SerializeDeactivatedPositions() { Record(serializedDeactivatedPositions); }

    Ref<Canvas> mainCanvas;
    Ref<Object> top, bottom;
    std::vector<Vec2> serializedActivatedPositions;  // of these two
    std::vector<Vec2> serializedDeactivatedPositions;
    Ref<Label> labelHeader;
    std::vector<Ref<Object>> topHeaders;          // icons by their names
    std::vector<Ref<UIVisorBlock>> bottomBlocks;  // by the names of their buttons
    Ref<Object> bottomVisibility;                 // the row that they stand in
    Ref<Object> hidingBar;                        // while there are no hints; may be missing

  private:
    void Record(std::vector<Vec2>& positions) const;
    void Place(const std::vector<Vec2>& positions);
    void SlideTo(const std::vector<Vec2>& positions);
    UIVisorBlock* FindBlock(std::string_view type) const;

    Tween mainSequence_;
    Tween blockSequence_;
    std::vector<BlockDefinition> shownBlocks_;
    std::string blocksLanguage_;
};
