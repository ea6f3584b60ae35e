#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Sprite.h"

// Pictures that any text may show by name: "Hold <sprite=run> to run". Labels have others of their own, by number.
class TextPictures {
  public:
    struct Picture {
        std::string name;
        SpritePtr sprite;
        std::string word;  // stands for it where a text is read instead of seen
    };
    // Those that are given in place of others show at once in all texts.
    static void Set(std::vector<Picture> pictures);
    // Grows when they change.
    static int ChangeNumber();

    // Named pictures have numbers as well, behind all that a label may have. -1 for an unknown name.
    static int NumberOf(std::string_view name);
    static constexpr bool IsNamed(int number) { return number >= FirstNamed; }
    // None for a number without a picture. `own` are the label's.
    static SpritePtr Find(int number, std::span<const SpritePtr> own);
    static std::string_view WordOf(int number);

    // How tall a picture is, and how deep it reaches below the line, in parts of the font's size. Named ones show
    // details, and fill the line.
    struct Height {
        float whole, below;
    };
    static constexpr Height HeightOf(int number) { return IsNamed(number) ? Height{1.5f, 0.4f} : Height{1.15f, 0.22f}; }

  private:
    static constexpr int FirstNamed = 10'000;
};
