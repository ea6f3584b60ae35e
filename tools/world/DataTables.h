#pragma once

class ContentSource;

// Hands the tables below data/ over to the game: JSON without comments and blanks, plain texts as they stand.
namespace DataTables {

void Make(ContentSource& source);

}  // namespace DataTables
