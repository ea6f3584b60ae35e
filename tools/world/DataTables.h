#pragma once

class ContentSource;

// Hands the tables below data/ over to the game, without comments and blanks.
namespace DataTables {

void Make(ContentSource& source);

}  // namespace DataTables
