/*
 * Paints text as quads of cached glyph pictures. Changes of text, font or tags drop the layout;
 * other settings only ask for a repaint, since Layout arranges the text anew at each call. Paint
 * chooses a drawing scale and then paints strokes, letters and sprites in this order.
 * BeforeDrawing has to run ahead of painting: it repaints everything when the glyph cache begins a
 * new round or fonts or pictures change, and gives labels whose size was changing another chance
 * to be drawn sharply. All labels share one batch, which is flushed after each pass.
 */
#include "engine/text/Label.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/Painter.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/World.h"
#include "engine/text/GlyphCache.h"
#include "engine/text/QuadBatch.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextPictures.h"

namespace {

// Labels whose size on the screen was changing when they were last painted.
std::vector<Ref<Label>> changingSize;
// The change numbers that BeforeDrawing saw last; a difference asks all labels to be painted
// again.
int paintedFontNumber = 0;
int paintedPictureNumber = 0;
QuadBatch batch;

// Smaller letters, in pixels, are placed in steps of a part of a pixel, so that the gaps between them look even.
constexpr float FinePlacesBelow = 48;

void RedrawAll() {
    for (Label* label : World::Collect<Label>(Object::Which::All)) label->Redraw();
}

}  // namespace

Label::Label() {
    mindsScale_ = true;
}
Label::~Label() = default;

void Label::Declare(Fields<Label>& fields) {
    fields("text", &Label::text_);
    fields("font", &Label::font_).Optional();
    fields("fontSize", &Label::fontSize_);
    fields("autoMin", &Label::autoMin_);
    fields("autoMax", &Label::autoMax_);
    fields("align", &Label::align_);
    fields("vertical", &Label::vertical_);
    fields("wraps", &Label::wraps_);
    fields("overflow", &Label::overflow_);
    fields("readsTags", &Label::readsTags_);
    fields("sprites", &Label::sprites_);
    fields("visibleLetters", &Label::visibleLetters_);
}

void Label::SetText(std::string_view text) {
    // Counted before the comparison, so that an equal text counts as an assignment, too.
    ++revision_;
    if (text == text_) return;
    text_ = text;
    TextChanged();
}

void Label::SetFont(std::shared_ptr<FontAsset> font) {
    if (font == font_) return;
    font_ = std::move(font);
    TextChanged();
}

void Label::SetTags(bool reads) {
    if (reads == readsTags_) return;
    readsTags_ = reads;
    TextChanged();
}

void Label::SetFontSize(float size) {
    // The exchange stores the new size and gives back the old one. The shaped text is kept, as the
    // size only matters to Arrange.
    if (std::exchange(fontSize_, size) != size) Redraw();
}

void Label::SetAutoSize(float min, float max) {
    const bool changes = min != autoMin_ || max != autoMax_;
    autoMin_ = min;
    autoMax_ = max;
    if (changes) Redraw();
}

void Label::SetAlign(TextAlign align, TextVerticalAlign vertical) {
    const bool changes = align != align_ || vertical != vertical_;
    align_ = align;
    vertical_ = vertical;
    if (changes) Redraw();
}

void Label::SetWrapping(bool wraps) {
    if (std::exchange(wraps_, wraps) != wraps) Redraw();
}

void Label::SetOverflow(TextOverflow overflow) {
    if (std::exchange(overflow_, overflow) != overflow) Redraw();
}

void Label::SetVisibleLetters(int count) {
    if (std::exchange(visibleLetters_, count) != count) Redraw();
}

void Label::TextChanged() {
    // Text, font and tags go into the layout when it is made, so it can't be adapted to a change
    // of them.
    layout_.reset();
    Redraw();
}

TextLayout& Label::Layout() const {
    // A change of the named pictures matters only to a text that shows some; a change of the fonts
    // makes every layout stale.
    const bool isStale = fontNumber_ != FontAsset::ChangeNumber() ||
                         (showsNamedPictures_ && pictureNumber_ != TextPictures::ChangeNumber());
    if (layout_ == nullptr || isStale) {
        const auto& font = font_ != nullptr ? font_ : FontAsset::BuiltIn();
        layout_ = std::make_unique<TextLayout>(text_, readsTags_, font, sprites_);
        showsNamedPictures_ = layout_->ShowsNamedPictures();
        fontNumber_ = FontAsset::ChangeNumber();
        pictureNumber_ = TextPictures::ChangeNumber();
    }
    TextBox box;
    box.size = Rect().Size();
    box.fontSize = fontSize_;
    box.autoMin = autoMin_;
    box.autoMax = autoMax_;
    box.align = align_;
    box.vertical = vertical_;
    box.overflow = overflow_;
    box.wraps = wraps_;
    // Done at every call, because the rectangle can change without any setter of the label being
    // called.
    layout_->Arrange(box);
    return *layout_;
}

int Label::LetterCount() const {
    return Layout().LetterCount();
}

Vec2 Label::TextSize() const {
    return Layout().Size();
}

bool Label::Fits() const {
    return Layout().Fits();
}

bool Label::BreaksWords() const {
    return Layout().BreaksWords();
}

Vec2 Label::PlaceOf(int letter) const {
    // The layout counts from the rectangle's lowest corner, the label from its own origin.
    return Layout().PlaceOf(letter) + Rect().LocalBounds().min;
}

void Label::BeforeDrawing() {
    const int fonts = FontAsset::ChangeNumber(), pictures = TextPictures::ChangeNumber();
    // Both numbers are stored in statements of their own. Inside the condition below, a first true
    // operand would skip the other exchange and cause one more repaint in the next frame.
    const bool hasChanged = std::exchange(paintedFontNumber, fonts) != fonts;
    const bool havePicturesChanged = std::exchange(paintedPictureNumber, pictures) != pictures;
    // The cache is asked first, so that it is called in every frame whatever the numbers say.
    if (GlyphCache::BeginRoundIfFull() || hasChanged || havePicturesChanged) RedrawAll();
    // Painted once more, a label that has come to rest finds its last scale unchanged and is drawn
    // at the exact size. One that still changes enters itself in the list again.
    for (const Ref<Label>& label : changingSize)
        if (label) label->Redraw();
    changingSize.clear();
}

// The scale at which the letters are drawn. While it changes, letters that are drawn for the size without any scaling
// are stretched: that is where most motions begin or end.
float Label::DrawnScale(float pixelsPerUnit) {
    const float last = std::exchange(lastScale_, pixelsPerUnit);
    // A first painting, or a change below a twentieth of a percent, counts as resting: at a scale
    // of 2, anything under 0.001.
    if (last == 0 || std::abs(last - pixelsPerUnit) < 0.0005f * pixelsPerUnit) return pixelsPerUnit;
    changingSize.emplace_back(this);
    const Canvas* canvas = Owner().GetCanvas();
    float scale = canvas != nullptr ? canvas->ScaleFactor() : 1;
    // Besides being useless for drawing, a scale of 0 would never grow in the loop below. The loop
    // doubles the canvas's scale until 1.3 times it reaches the wanted one: with 1 for the canvas
    // and 3 wanted it goes to 2, then 4. So a growing label needs few sets of glyphs.
    if (!(scale > 0)) return pixelsPerUnit;
    while (scale * 1.3f < pixelsPerUnit) scale *= 2;
    return scale;
}

void Label::Paint(Painter& painter) {
    const float pixelsPerUnit = painter.PixelsPerUnit();
    if (text_.empty() || visibleLetters_ == 0 || !(pixelsPerUnit > 0)) return;
    const float scale = DrawnScale(pixelsPerUnit);
    // Called for its effect: the painting methods read layout_ directly and need it to be present
    // and fresh.
    Layout();
    if (font_ != nullptr && font_->Outline() > 0) PaintLetters(painter, scale, true);
    PaintLetters(painter, scale, false);
    // Sprites come last because painting them changes the painter's tint, from which the letters
    // take their colours.
    if (!sprites_.empty() || showsNamedPictures_) PaintSprites(painter);
}

// White letters take the colour of the text; pressed and faded labels change all colours.
Color Label::Ink(const Painter& painter, const Color& color) const {
    // The alpha is worked out apart from the shade: a colour at 0.5 under a tint at 0.5 gives
    // 0.25.
    return (color * shade_).WithAlpha(color.a * painter.Tint().a);
}

// All strokes come first, so that none lies over a neighbouring letter.
void Label::PaintLetters(Painter& painter, float scale, bool strokes) {
    const Vec2 corner = Rect().LocalBounds().min * scale;
    // font_ may be null in the pass for letters; Paint asks for strokes only when there is a font.
    const uint32_t plain = Painter::Pack(strokes ? Ink(painter, font_->OutlineColor()) : painter.Tint());
    for (const TextLayout::PlacedGlyph& letter : layout_->Glyphs()) {
        // Ending here instead of skipping relies on glyphs that come in the order of their
        // letters.
        if (visibleLetters_ >= 0 && letter.letter >= visibleLetters_) break;
        // A glyph without a face is a sprite, which PaintSprites draws.
        if (letter.face == nullptr) continue;
        GlyphDrawer::Shape shape;
        const float size = letter.size * scale;
        shape.size = std::min(GlyphCache::RoundSize(size), GlyphDrawer::MaxSize);
        shape.boldness = letter.style->isBold ? TextShaper::BoldWidth * shape.size : 0;
        shape.stroke = strokes ? font_->Outline() * shape.size : 0;
        const float step = size < FinePlacesBelow ? GlyphCache::ShiftStep : 1;
        // With steps of 0.25, a place of 10.3 becomes 10.25: the box begins at pixel 10 and the
        // picture itself is drawn with a shift of 0.25. From 48 pixels on the shift is 0.
        const float x = std::round((corner.x + letter.x * scale) / step) * step;
        const float y = std::round(corner.y + letter.y * scale);
        shape.shift = x - std::floor(x);

        const GlyphCache::Glyph& glyph = GlyphCache::Find(*letter.face, letter.number, shape);
        if (!glyph.part) continue;
        // Only letters above the largest drawn size are stretched: 600 pixels give 2, anything up
        // to 300 gives 1.
        const float stretch = std::max(size / GlyphDrawer::MaxSize, 1.0f);
        // Places were rounded in pixels and go back to the label's units here. The top is the
        // picture's upper edge, so the box reaches down from it.
        const Vec2 topLeft = Vec2{std::floor(x) + glyph.left * stretch, y + glyph.top * stretch} / scale;
        const auto width = static_cast<float>(glyph.part.width) * stretch / scale;
        const auto height = static_cast<float>(glyph.part.height) * stretch / scale;
        const Bounds box{{topLeft.x, topLeft.y - height}, {topLeft.x + width, topLeft.y}};
        const bool hasOwnColor = !strokes && letter.style->color;
        batch.Add(glyph.part.page, box, glyph.part.uv,
                  hasOwnColor ? Painter::Pack(Ink(painter, *letter.style->color)) : plain);
    }
    // Flushed within each pass; otherwise strokes and letters would share the batch and mix by
    // page.
    batch.Flush(painter);
}

void Label::PaintSprites(Painter& painter) {
    const Vec2 corner = Rect().LocalBounds().min;
    // Takes only the alpha of the text's tint, not its colour, so a coloured text doesn't dye its
    // sprites.
    painter.SetTint(Ink(painter, Color()));
    for (const TextLayout::PlacedGlyph& letter : layout_->Glyphs()) {
        if (visibleLetters_ >= 0 && letter.letter >= visibleLetters_) break;
        if (letter.face != nullptr) continue;
        // For a sprite, the glyph's number is that of the picture.
        const SpritePtr sprite = TextPictures::Find(static_cast<int>(letter.number), sprites_);
        if (sprite == nullptr || sprite->texture == nullptr) continue;
        const auto [whole, below] = TextPictures::HeightOf(static_cast<int>(letter.number));
        const float height = whole * letter.size;
        const Vec2 low = corner + Vec2{letter.x, letter.y - below * letter.size};
        // The height comes from the letter size and the width from the sprite's proportions: 64 by
        // 32 at a height of 40 gets 80.
        const Vec2 size{height * sprite->Size().x / sprite->Size().y, height};
        painter.Box(*sprite->texture, sprite->pixels, {low, low + size});
    }
}
