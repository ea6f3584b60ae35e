#pragma once

// Each console has stored settings of its own, and one of them keeps its games there. Phones and desktops share theirs.
namespace EditionSettings {

// At the start of every edition, before a setting is read: takes its own file. What earlier builds kept in the shared
// one for all editions goes on with each console, and the games with the one that they belong to. False, and nothing is
// touched, while another window plays with that file and the games that go with it.
bool Choose();
// Asks that window to come to the front.
void CallOtherWindow();

}  // namespace EditionSettings
