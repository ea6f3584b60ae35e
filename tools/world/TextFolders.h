#pragma once

class ContentSource;

// Turns the sources below texts/ into the string files of every language. A source "texts/ui/menu.txt" holds numbered
// texts of the string file "ui/menu"; sections ("== shop") let one source hold several files of its folder.
namespace TextFolders {

void Make(ContentSource& source);

}  // namespace TextFolders
