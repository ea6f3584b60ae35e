#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "tools/art/Figure.h"

class PieceText;

// The shelf of ready-made parts (content/art/creatures/parts*.json), and the short language in which parts are written,
// there and in the creatures' own recipes. The page content/art/creatures/README.md explains it.
class Props {
  public:
    // Reads a file of outlines or of parts.
    static void LoadOutlines(std::string_view json, std::string_view source);
    static void LoadParts(std::string_view json, std::string_view source);

    // What is wrong with the names that a piece's text uses: "there is no piece "eg"; did you mean "egg"?", or nothing.
    static std::string WhyUnknown(const PieceText& piece);

    // Fastens a ready-made part to the figure, at its usual place. False when there is none of that name.
    static bool Put(Figure& figure, const Recipe::Trait& trait);

    // Builds pieces from their text at one place. `own` is the colour that a trait was given.
    static void Build(Figure& figure, const Figure::Anchor& anchor, const std::vector<std::string>& lines, float size,
                      const Rgb* own = nullptr);
    // The same at every place of that name.
    static void BuildAt(Figure& figure, std::string_view anchor, const std::vector<std::string>& lines, float size,
                        const Rgb* own = nullptr);
};
