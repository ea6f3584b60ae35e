#pragma once

#include <string>
#include <string_view>
#include <vector>

// Guesses what somebody meant who has misspelt a name.
namespace Spelling {

// The known name that differs least from the word; "" when none is near. Two letters that changed places count as one
// mistake, capitals as none.
std::string_view Nearest(std::string_view word, const std::vector<std::string_view>& known);

// The end of a message about the word: "; did you mean "left"?", or nothing.
std::string Hint(std::string_view word, const std::vector<std::string_view>& known);

}  // namespace Spelling
