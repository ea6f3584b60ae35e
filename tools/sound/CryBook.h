#pragma once

#include <string>
#include <string_view>

#include "tools/sound/SoundRecipe.h"

class ContentSource;
struct Species;

// What the creatures call. Each says its own name, as well as its throat can: the body gives the voice, the element
// colours it, the family has a melody, and whoever has grown speaks lower and longer. The voices stand in
// content/sounds/cries.txt.
class CryBook {
  public:
    explicit CryBook(ContentSource& source);

    SoundRecipe CryOf(const Species& species) const;

  private:
    const SoundRecipe& Find(const std::string& name) const;

    SoundRecipe::ByName voices_;
};
