#pragma once

class ContentSource;

// Turns items/items.json and its texts into the table "items" and one string file an item.
namespace ItemTable {

void Make(ContentSource& source);

}  // namespace ItemTable
