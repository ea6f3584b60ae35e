#pragma once

#include <string>
#include <string_view>

// Gives drawings and models other colours, in their text: every "rrggbb" of about the hue of one colour changes as that
// one does on its way to another. Lights and shades stay what they are to each other.
namespace Recolor {

std::string Apply(std::string text, std::string_view from, std::string_view to);
// "5cab42>e08a3c 94633f>705060": one change after the other.
std::string Apply(std::string text, std::string_view changes);
// The first colour in a text; empty without one.
std::string FirstColor(std::string_view text);

}  // namespace Recolor
