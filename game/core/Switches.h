#pragma once

#include <array>
#include <cstdint>

// The story switches that the code reads or sets. The maps use many more, which mean nothing to it.
namespace Switches {

// The first hours
constexpr int32_t CaptureTutorialBegun = 11;
constexpr int32_t CaptureTutorialDone = 12;
constexpr int32_t FirstStepsDone = 13;  // until then escapes are easier
constexpr int32_t EarlyGameOver = 40;
constexpr int32_t EggReceived = 41;
constexpr int32_t MiddleGame = 56;

// The main story
constexpr int32_t LateGame = 75;
constexpr int32_t LaterGame = 114;
constexpr std::array<int32_t, 6> EggFragments{74, 103, 151, 166, 287, 220};
constexpr int32_t VoviGone = 199;
constexpr int32_t VoviBack = 220;
constexpr std::array<int32_t, 6> LaterianHunters{250, 251, 252, 253, 254, 255};
constexpr int32_t DragonsInCadium = 264;
constexpr int32_t MiasmaInCadium = 268;
constexpr int32_t CadiumSaved = 273;
constexpr int32_t Lasers = 281;
constexpr int32_t UltraPickaxeEarned = 287;
constexpr int32_t VisionsBegun = 299;
constexpr int32_t VisionsOver = 300;
constexpr int32_t StoryWon = 332;

// After its end
constexpr int32_t FriendsKnown = 371;
constexpr int32_t WildTyrants = 372;
constexpr int32_t ZurovCaught = 374;
constexpr int32_t LegendCaught = 385;
constexpr int32_t VezizevLooksLikeDurez = 680;
constexpr int32_t LegendaryCopies = 681;
constexpr int32_t WildExtincts = 902;

// The abyss
constexpr int32_t AbyssHeardOf = 1001;
constexpr int32_t AbyssalPrerequisitesMet = 1002;
constexpr int32_t AbyssEntered = 1008;
constexpr std::array<int32_t, 2> FirstAbyssalMeal{1072, 1011};  // either of them
constexpr std::array<int32_t, 5> OtherAbyssalMeals{1067, 1068, 1069, 1070, 1071};
constexpr int32_t AbyssalMealsDelivered = 1018;
constexpr int32_t WildChaosSiblings = 1064;
constexpr int32_t CollectingFriendship = 1073;
constexpr int32_t AbyssalStoryWon = 1074;
constexpr int32_t WildAbyssalLegends = 1075;
constexpr int32_t LuresAllowed = 1077;
constexpr std::array<int32_t, 2> MaxCoresAllowed{1082, 1079};  // either of them
constexpr int32_t LostAgainstNihilune = 1084;
constexpr int32_t LostAgainstScaldur = 1085;

// Kept up to date by the game, for the maps to ask
constexpr int32_t HasPickaxe = 225;
constexpr int32_t AllLaterianHuntersFound = 256;
constexpr int32_t LaterianHuntersPaid = 257;   // Merida has paid for finding them all
constexpr int32_t LaterianHuntersNoted = 258;  // they were found since she notes whom she has paid
constexpr int32_t VoviAvailable = 336;
constexpr int32_t PlayerIsMale = 696;

// Answers to the checks of a script
constexpr int32_t IsPhone = 345;
constexpr int32_t IsSwitchConsole = 346;
constexpr int32_t IsPlayStation = 347;
constexpr int32_t IsXbox = 348;
constexpr int32_t CheckHolds = 694;
constexpr int32_t HasItem = 695;
constexpr int32_t HasTraded = 697;
constexpr int32_t TamerBeaten = 698;
constexpr int32_t TamerBeatenTwice = 699;
constexpr int32_t BattleOver = 700;  // on while a tamer battle is requested, off during it, on again after a victory

}  // namespace Switches
