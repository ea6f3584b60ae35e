#pragma once

#include <string>
#include <string_view>

// Keeps what a player typed or a server sent from being read as tags ("<b>") or placeholders ("[1]").
//
//     label->SetText(GameStrings::Get("ui/account", 4, Markup::Escape(address)));
//
// `Unit::GetNickname`, `Box::GetName` and `SaveData::GetPlayerName` answer with escaped text already.
namespace Markup {

// Shows letter for letter in any label, alone or inside a sentence, also after a change of case or a second escape.
std::string Escape(std::string_view text);
// The text as it was typed.
std::string Unescape(std::string_view text);

}  // namespace Markup
