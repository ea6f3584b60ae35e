#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/scene/Object.h"
#include "engine/text/Label.h"
#include "game/ui/parts/Panel.h"

class ManagerMap;

// The box in which people on the map speak. Its text appears letter by letter; a press shows the rest, the next one
// goes on. Large faces can come in at both sides, a small one sits in the box, and questions offer their answers above
// it.
//
// When the player goes on, the box is done with two frames later, and then fades out. If the next words come meanwhile,
// it stands still.
class Dialogue : public Registered<Dialogue> {
  public:
    static void Declare(Fields<Dialogue>& fields);

    // `side`: "left", "right", or the middle for whatever else. `style`: "info", "evil" or nothing.
    struct Message {
        std::string text;
        std::string side;
        std::string name;
        std::string style;
    };
    void ShowText(Message message);
    // The first one stands on top.
    void ShowChoices(const std::vector<std::string>& choices);
    void ChoicePressed(int32_t button);
    // Takes words and answers away, unread.
    void Dismiss();
    // What has been read doesn't lie on the screen that comes after it.
    void MakeWay();

    enum class Side { Left, Right };
    enum class Nudge { No, Yes };
    void SetFace(std::string face, Side side, Nudge nudge = Nudge::No);
    void EnterFace(Side side, float duration);
    void ExitFace(Side side, float duration);
    void ClearFaces();

    void ShowBG(float speed);
    void HideBG(float speed);
    // All of it goes at once.
    void Clear() {
        Dismiss();
        ClearFaces();
        HideBG(0);
    }

    bool IsWaitingForInput() const { return isOpen_ && !definitelyClosingOnNextFrame; }
    bool IsShowingChoices() const { return Panel::IsShown(*choicesContainer); }
    void SetSortingOrder(int order) { mainCanvas->SetOrder(order); }

    // Where a small face stands that the table does not shift.
    static constexpr Vec2 MiniOrigin{23, -6};
    // The small face that the next words show, "folder/name"; empty for none. Scripts set it.
    std::string targetMiniPortraitFile;
    bool closingOnNextFrame = false;
    bool definitelyClosingOnNextFrame = false;

    Ref<Canvas> mainCanvas;
    Ref<Image> bg;
    Ref<Image> leftPortrait, rightPortrait;
    Ref<Image> contentBox;
    Ref<Object> leftNamePlate, rightNamePlate;
    Ref<Label> leftNameLabel, rightNameLabel;
    Ref<Label> contentLabel;
    SpritePtr leftBoxSprite, rightBoxSprite, middleBoxSprite, middleBoxSpriteINFO, middleBoxSpriteEVIL;
    Ref<Object> choicesContainer;
    Ref<AudioSource> dialogueClickSource;
    Ref<Image> miniPortrait;
    Ref<Object> nextSign;                    // shows when all has been said
    std::vector<Ref<Object>> choiceButtons;  // from the lowest one; each has a child "label"
    Ref<Object> choiceCursor;

    void Created() override;
    void Update() override;

  private:
    struct Face {
        Ref<Image> image;
        float scale = 1;
        int32_t displacement = 0;
    };
    Face& FaceOf(Side side) { return side == Side::Left ? left_ : right_; }
    static float WidthOf(const Face& face);
    float RestingX(const Face& face, Side side) const;
    float HiddenX(const Face& face, Side side) const;
    void Slide(Side side, float to, float alpha, float duration);
    bool IsFaceIn(const Face& face) const;

    static std::string ResolveName(std::string name);
    static std::string FillIn(std::string text);
    void RefreshMiniPortrait();
    void AdjustMiniPortrait();
    void PlaceText();
    void ChooseSide(const Message& message);
    void Open();
    void Close();
    void Nod();
    static void Stretch(Face& face, float tall);

    void Reveal(bool isSkipping);
    void Click();
    bool IsSkipHeld();
    bool IsAdvancing();
    void Advance();
    void UpdateChoices();
    void RefreshCursor();
    void Tint(int32_t button, bool isChosen);
    bool IsAllShown() const;

    Face left_, right_;
    Face* speaker_ = nullptr;  // the large one in the light, if there is one
    float miniScale_ = 1;
    float nodding_ = 0;     // seconds since the speaker's first nod; 0 while he is still
    Vec2 rightPlatePlace_;  // of the name, when no small face stands beside it
    std::string currentMiniPortraitFile_;
    float typeTimer_ = 0;
    float superSkipTimer_ = 0;
    bool isOpen_ = false;        // there is something to read
    int64_t shownInFrame_ = -1;  // presses of that frame have opened the box
    double openedAt_ = 0;        // fingers that came down before turn no page
    bool haveChoices_ = false;
    int32_t choiceIndex_ = 0;
    int32_t choicesCount_ = 0;
};
