#include "Drawing.h"
#include "Files.h"
#include "Label.h"

namespace {

class LabelTest : public Drawing {
  protected:
    Label& AddLabel(std::string_view text, float fontSize = 20) {
        Object& object = Object::Create("label", &AddCanvas("canvas").Owner());
        object.Rect().Fill();
        Label& label = object.Add<Label>();
        label.SetText(text);
        label.SetFontSize(fontSize);
        return label;
    }
    // Pixels that are not black, and the brightest colour among them.
    struct Ink {
        int count = 0;
        uint32_t color = 0;
    };
    Ink Look() {
        Draw();
        Ink ink;
        for (const uint32_t pixel : picture_.pixels) {
            if ((pixel & 0xffffff) == 0) continue;
            ++ink.count;
            if ((pixel & 0xff) + (pixel >> 8 & 0xff) > (ink.color & 0xff) + (ink.color >> 8 & 0xff))
                ink.color = pixel & 0xffffff;
        }
        return ink;
    }
};

}  // namespace

TEST_F(LabelTest, ShowsItsLettersInItsColours) {
    Label& label = AddLabel("Hello");
    const Ink white = Look();
    EXPECT_GT(white.count, 150);
    EXPECT_EQ(white.color, 0xffffffu);
    label.SetColor({1, 0, 0, 1});
    EXPECT_EQ(Look().color, 0x0000ffu);
    label.SetText("<color=#00ff00>Hello</color>");
    EXPECT_EQ(Look().color, 0x00ff00u);
    label.SetVisibleLetters(2);
    const int part = Look().count;
    EXPECT_GT(part, 0);
    EXPECT_LT(part, white.count / 2 + 30);
    label.SetVisibleLetters(0);
    EXPECT_EQ(Look().count, 0);
    label.SetVisibleLetters(-1);
    label.SetAlpha(0);
    EXPECT_EQ(Look().count, 0);
}
