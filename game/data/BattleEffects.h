#pragma once

#include "game/data/EffectType.h"

// Every lasting effect that a rule knows, with what it does to the creature that has it.
namespace BattleEffects {

// Illnesses
constexpr EffectType Sleep = EffectType::Named("sleep");              // can't act, and is always hit
constexpr EffectType Paralyze = EffectType::Named("paralyze");        // often loses its action
constexpr EffectType Burn = EffectType::Named("burn");                // hurts every turn, and weakens its damage
constexpr EffectType Freeze = EffectType::Named("freeze");            // can't act but with fire, until it thaws
constexpr EffectType Poison = EffectType::Named("poison");            // hurts every turn
constexpr EffectType Demotivated = EffectType::Named("demotivated");  // loses every other action

constexpr EffectType Bind = EffectType::Named("bind");            // hurts every turn, and can't be exchanged
constexpr EffectType Confusion = EffectType::Named("confusion");  // may hurt itself instead
constexpr EffectType Hex = EffectType::Named("hex");              // hurts every turn
constexpr EffectType Sick = EffectType::Named("sick");            // skills and medicine don't heal it
constexpr EffectType Puzzled = EffectType::Named("puzzled");      // knows only the last skill of its side
constexpr EffectType Leech = EffectType::Named("leech");          // hurts every turn, for the good of the opponent
constexpr EffectType Inception = EffectType::Named("inception");  // hurts in its sleep
constexpr EffectType Cursed = EffectType::Named("cursed");        // its skills are weak against everyone
constexpr EffectType Provoked = EffectType::Named("provoked");    // its skills bring no ailments
constexpr EffectType Nervous = EffectType::Named("nervous");      // may fail to do the same twice
constexpr EffectType Frail = EffectType::Named("frail");          // normal skills hurt more
// The good ones
constexpr EffectType Recover = EffectType::Named("recover");        // heals every turn
constexpr EffectType Survive = EffectType::Named("survive");        // only shown; LastStand does it
constexpr EffectType Planted = EffectType::Named("planted");        // heals every turn, and can't leave
constexpr EffectType Invincible = EffectType::Named("invincible");  // the next hit does nothing; no ailments
constexpr EffectType Resting = EffectType::Named("resting");        // only shown; DeepSleep does it

// Actions
constexpr EffectType Staggered = EffectType::Background(82);  // loses its next action, as with the next two
constexpr EffectType Shocked = EffectType::Background(84);
constexpr EffectType Exhausted = EffectType::Background(161);
constexpr EffectType DeepSleep = EffectType::Background(130);    // can't act
constexpr EffectType MindControl = EffectType::Background(127);  // uses another skill than it was told
constexpr EffectType Cornered = EffectType::Background(154);     // can't flee
constexpr EffectType Thrifty = EffectType::Background(33);       // skills cost 10 less
constexpr EffectType Drowsy = EffectType::Background(95);        // skills cost 10 more
constexpr EffectType Possessed = EffectType::Background(172);    // skills cost a quarter more

// Speed
constexpr EffectType QuickFeet = EffectType::Background(11);  // +40 %
constexpr EffectType Tailwind = EffectType::Background(35);   // +60 %
constexpr EffectType Slowed = EffectType::Background(138);    // -60 %
constexpr EffectType Glazed = EffectType::Background(171);    // -10 %, opponents -20 %

// Attack and defence
constexpr EffectType SuperCharge = EffectType::Background(149);   // attack, defence and speed +30 % a charge, up to 3
constexpr EffectType Juggernaut = EffectType::Background(10);     // both +15 %
constexpr EffectType Deafened = EffectType::Background(46);       // both -15 %
constexpr EffectType Brainwashed = EffectType::Background(69);    // both to three quarters
constexpr EffectType PowerUp = EffectType::Background(14);        // attack +25 %
constexpr EffectType Unnerved = EffectType::Background(103);      // attack -20 %
constexpr EffectType StoneCoat = EffectType::Background(4);       // defence +25 %
constexpr EffectType Corroded = EffectType::Background(148);      // defence -15 %
constexpr EffectType ShortCircuit = EffectType::Background(166);  // defence -25 %, of electric ones -50 %
constexpr EffectType Perforated = EffectType::Background(177);    // wind may go right through its defence
constexpr EffectType OceanForce = EffectType::Background(83);     // defence -30 %, water skills hit critically +60

// Hitting and being hit
constexpr EffectType KeenEyes = EffectType::Background(81);      // hits by 45 points more often
constexpr EffectType InTheDark = EffectType::Background(120);    // hits by 15 points less often
constexpr EffectType SureHits = EffectType::Background(131);     // always hits, as often as its value says
constexpr EffectType Telepathy = EffectType::Background(71);     // is hit by 15 points less often
constexpr EffectType SkyBlessing = EffectType::Background(100);  // is hit by 30 points less often
constexpr EffectType Mirage = EffectType::Background(94);        // is hit with 25 %
constexpr EffectType SmokeScreen = EffectType::Background(68);   // three of four hits miss after all
constexpr EffectType GreenSpirit = EffectType::Background(180);  // hits critically +30
constexpr EffectType Watched = EffectType::Background(70);       // hits critically -60
constexpr EffectType Creeped = EffectType::Background(122);      // never hits critically

// The damage it does
constexpr EffectType ElementalFocus = EffectType::Background(12);  // +25 % with skills that aren't normal
constexpr EffectType Winded = EffectType::Background(160);         // -25 % with skills that aren't normal
constexpr EffectType FireWill = EffectType::Background(118);       // fire skills +15 % a stack, up to 5
constexpr EffectType BuildUp = EffectType::Background(133);        // skill 133 has 20 more power a stack, up to 5
constexpr EffectType Conflagration = EffectType::Background(179);  // fire skills are weak against nobody
constexpr EffectType Rage = EffectType::Background(73);            // +25 %, and is hurt by 15 % of it
constexpr EffectType RagingFocus = EffectType::Background(158);    // the next hit +50 %

// The damage it takes
constexpr EffectType EvenGround = EffectType::Background(15);       // nothing is strong against it
constexpr EffectType FireStigma = EffectType::Background(140);      // fire +20 %
constexpr EffectType FireBarrier = EffectType::Background(5);       // fire half
constexpr EffectType WindBarrier = EffectType::Background(6);       // wind half
constexpr EffectType KineticSponge = EffectType::Background(57);    // normal three quarters
constexpr EffectType CorruptedStone = EffectType::Background(169);  // normal half, all others +50 %
constexpr EffectType WaterShield = EffectType::Background(66);      // its value in hit points is taken first
constexpr EffectType IceMirror = EffectType::Background(99);        // less, the more turns are left
constexpr EffectType LastStand = EffectType::Background(76);        // keeps 1 hit point
constexpr EffectType Specter = EffectType::Background(101);         // normal skills do nothing
constexpr EffectType VineShield = EffectType::Background(173);      // a fifth goes back
constexpr EffectType RockWall = EffectType::Background(174);        // half of normal skills goes back
constexpr EffectType Rebound = EffectType::Background(163);         // the next hit may go back as a whole
constexpr EffectType PulseShot = EffectType::Background(121);       // may paralyse who hits it
// The next hit of one element heals instead
constexpr EffectType NormalSiphon = EffectType::Background(104);
constexpr EffectType WaterSiphon = EffectType::Background(105);
constexpr EffectType FireSiphon = EffectType::Background(106);
constexpr EffectType PlantSiphon = EffectType::Background(107);
constexpr EffectType ElectricSiphon = EffectType::Background(108);
constexpr EffectType MineralSiphon = EffectType::Background(109);
constexpr EffectType WindSiphon = EffectType::Background(110);
constexpr EffectType PsychicSiphon = EffectType::Background(111);
constexpr EffectType GhostSiphon = EffectType::Background(112);

// Lasting effects themselves
constexpr EffectType PsychicArmor = EffectType::Background(13);  // ailments land half as often
constexpr EffectType MysticAroma = EffectType::Background(96);   // no ailments land
constexpr EffectType HollowSuit = EffectType::Background(164);   // the same
constexpr EffectType Spores = EffectType::Background(136);       // ailments land by 35 points more often
constexpr EffectType Static = EffectType::Background(54);        // its skills paralyse by 25 points more often
constexpr EffectType ArcaneCurse = EffectType::Background(65);   // what hurts it every turn hurts twice as much
constexpr EffectType SeedFocus = EffectType::Background(61);     // heals 30 % at the end of the next turn

}  // namespace BattleEffects
