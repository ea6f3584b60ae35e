#pragma once

#include <functional>
#include <string>

#include "engine/core/Json.h"

class ContentSource;
class NameBook;

// Which keys the records of each table have, and what stands behind them. TableShapes.cpp lists them; a new key is
// added there.
namespace TableShapes {

using Complain = std::function<void(const std::string& file, int line, std::string text)>;

// Complains about keys that nobody reads, records that stand there twice, names that nothing has, and texts where a
// number belongs.
void Check(ContentSource& source, NameBook& names, const Complain& complain);

}  // namespace TableShapes
