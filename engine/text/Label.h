#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/graphics/Sprite.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Graphic.h"
#include "engine/text/FontAsset.h"
#include "engine/text/TextStyle.h"

class TextLayout;

// Shows text in any of the game's languages. Tags change parts of it: <color=#RRGGBB>, <size=N%>, <b>, <nobr>,
// <align="center">, <sprite=n>, each with its end tag; an unknown or unclosed tag shows as nothing (see RichText.h).
//
// A text is shaped once. Letters are drawn at the size in which they appear on the screen; while that size changes from
// frame to frame, those of one size are stretched.
class Label : public Registered<Label, Graphic> {
  public:
    static void Declare(Fields<Label>& fields);
    Label();
    ~Label() override;

    const std::string& GetText() const { return text_; }
    void SetText(std::string_view text);
    // Grows with every assignment, also of an equal text.
    int Revision() const { return revision_; }

    void SetFont(std::shared_ptr<FontAsset> font);
    const std::shared_ptr<FontAsset>& GetFont() const { return font_; }
    float GetFontSize() const { return fontSize_; }
    void SetFontSize(float size);
    // Chooses the largest size in the range at which the text fits; a maximum of 0 switches it off.
    void SetAutoSize(float min, float max);
    void SetAlign(TextAlign align, TextVerticalAlign vertical = TextVerticalAlign::Middle);
    void SetWrapping(bool wraps);
    bool IsWrapping() const { return wraps_; }
    TextOverflow GetOverflow() const { return overflow_; }
    void SetOverflow(TextOverflow overflow);
    void SetTags(bool reads);  // off: the text is shown as written

    // How many letters, tags not counted, and how many of them show; below 0 for all.
    int LetterCount() const;
    int VisibleLetters() const { return visibleLetters_; }
    void SetVisibleLetters(int count);

    // The size the text takes at the rectangle's width, and whether it stays inside the rectangle.
    Vec2 TextSize() const;
    bool Fits() const;
    bool BreaksWords() const;  // a line ends in the middle of one, for want of room
    // Where a letter begins, on its base line, in the label's own units; for LetterCount() where the text ends.
    Vec2 PlaceOf(int letter) const;

    void Paint(Painter& painter) override;

    // Asks those labels to be painted again that have come to rest at a new size, or whose fonts or named pictures have
    // changed. Called by the frame loop before drawing.
    static void BeforeDrawing();

  private:
    // Shaped and laid out for the present rectangle.
    TextLayout& Layout() const;
    void TextChanged();
    float DrawnScale(float pixelsPerUnit);
    void PaintLetters(Painter& painter, float scale, bool strokes);
    void PaintSprites(Painter& painter);
    Color Ink(const Painter& painter, const Color& color) const;

    std::string text_;
    std::shared_ptr<FontAsset> font_;
    std::vector<SpritePtr> sprites_;
    float fontSize_ = 36;
    float autoMin_ = 0;
    float autoMax_ = 0;
    int32_t visibleLetters_ = -1;
    int revision_ = 0;
    TextAlign align_ = TextAlign::Center;
    TextVerticalAlign vertical_ = TextVerticalAlign::Middle;
    TextOverflow overflow_ = TextOverflow::Overflow;
    bool wraps_ = true;
    bool readsTags_ = true;

    mutable std::unique_ptr<TextLayout> layout_;  // none until it is asked for, and after a change of the text
    mutable int fontNumber_ = 0;                  // of all fonts' lists when it was made
    mutable int pictureNumber_ = 0;               // of the named pictures likewise
    mutable bool showsNamedPictures_ = false;
    float lastScale_ = 0;  // at which it was last painted
};
