#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Fields.h"
#include "FontAsset.h"
#include "Graphic.h"
#include "Sprite.h"

enum class TextAlign { Left, Center, Right };
enum class TextVerticalAlign { Top, Middle, Bottom };
enum class TextOverflow { Overflow, Ellipsis, Cut };

// Shows text in any of the game's languages. Tags change parts of it: <color=#RRGGBB>, <size=N%>, <b>, <nobr>,
// <align="center">, <sprite=n>, each with its end tag; an unknown or unclosed tag shows as nothing.
class Label : public Registered<Label, Graphic> {
  public:
    static void Declare(Fields<Label>& fields);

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
    void SetOverflow(TextOverflow overflow);
    void SetTags(bool reads);  // off: the text is shown as written
    // Inline pictures for <sprite=n>.
    void SetSprites(std::vector<SpritePtr> sprites);

    // How many letters, tags not counted, and how many of them show; below 0 for all.
    int LetterCount() const;
    int VisibleLetters() const { return visibleLetters_; }
    void SetVisibleLetters(int count);

    // The size the text takes at the rectangle's width, and whether it stays inside the rectangle.
    Vec2 TextSize() const;
    bool Fits() const;
    // Where a letter begins, on its base line, in the label's own units; for LetterCount() where the text ends.
    Vec2 PlaceOf(int letter) const;

    void Paint(Painter& painter) override;

  private:
    friend class LabelLayout;
    void Reshape();

    std::string text_;
    std::shared_ptr<FontAsset> font_;
    std::vector<SpritePtr> sprites_;
    float fontSize_ = 36;
    float autoMin_ = 0;
    float autoMax_ = 0;
    int visibleLetters_ = -1;
    int revision_ = 0;
    TextAlign align_ = TextAlign::Center;
    TextVerticalAlign vertical_ = TextVerticalAlign::Middle;
    TextOverflow overflow_ = TextOverflow::Overflow;
    bool wraps_ = true;
    bool readsTags_ = true;
    std::shared_ptr<class LabelLayout> layout_;
};
