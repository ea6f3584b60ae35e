/*
 * Turns the words of a story line into changes on the stage of the airship fight. Perform looks up
 * the step; the steps switch objects on and off or start tweens that then run by themselves. The
 * disguise takes several of them: a burst grows over the picture, the figures change places behind
 * it, the burst shrinks, and later the hero jumps out again. That order comes from the story
 * lines, as no state here keeps track of it.
 */
#include "game/overworld/scenes/ControllerZurovAirshipBattle.h"

#include "game/effects/QuickFX.h"

namespace {

using AirshipBattleScene = ControllerZurovAirshipBattle;
using Line = const VerbLine&;

constexpr float Spark = 0.01f, WholeScreen = 10;
constexpr float TumbleHeight = 110;
constexpr double TumbleSeconds = 0.7;

}  // namespace

void ControllerZurovAirshipBattle::Declare(Fields<AirshipBattleScene>& fields) {
    fields("armour", &AirshipBattleScene::armour);
    fields("airshipShake", &AirshipBattleScene::airshipShake);
    fields("background", &AirshipBattleScene::background);
    fields("durez", &AirshipBattleScene::durez);
    fields("explosionsGFXContainer", &AirshipBattleScene::explosionsGFXContainer);
    fields("playerBody", &AirshipBattleScene::playerBody);
    fields("powers", &AirshipBattleScene::powers);
}

void ControllerZurovAirshipBattle::Perform(const VerbLine& line) {
    // Arguments begin at word 2, and the number beside a name matches how many of them its step
    // reads: expand has 2, the index and the duration. An index that gives no number becomes -1,
    // which ScalePower reports.
    static constexpr Step<AirshipBattleScene> Steps[] = {
        {"initialize", 0, [](AirshipBattleScene& s, Line) { s.Initialize(); }},
        {"fade-in", 0, [](AirshipBattleScene& s, Line) { s.FadeIn(); }},
        {"fade-out", 0, [](AirshipBattleScene& s, Line) { s.FadeOut(); }},
        {"on", 0, [](AirshipBattleScene& s, Line) { s.On(); }},
        {"off", 0, [](AirshipBattleScene& s, Line) { s.Off(); }},
        {"activate", 0, [](AirshipBattleScene& s, Line) { s.On(); }},
        {"deactivate", 0, [](AirshipBattleScene& s, Line) { s.Off(); }},
        {"expand", 2, [](AirshipBattleScene& s, Line l) { s.ExpandPower(l.Int(2).value_or(-1), Number(l, 3)); }},
        {"shrink", 2, [](AirshipBattleScene& s, Line l) { s.ShrinkPower(l.Int(2).value_or(-1), Number(l, 3)); }},
        {"show-durez", 0, [](AirshipBattleScene& s, Line) { s.ShowDurez(); }},
        {"show-hero", 0, [](AirshipBattleScene& s, Line) { s.ShowHero(); }},
        {"gfx", 4,
         [](AirshipBattleScene& s, Line l) { s.SpawnGFX(l.Text(2), Number(l, 3), Number(l, 4), Number(l, 5)); }},
        {"kill", 0, [](AirshipBattleScene& s, Line) { s.Kill(); }},
    };
    RunStep(*this, Steps, line);
}

void ControllerZurovAirshipBattle::Initialize() {
    ScaleOnPhones(&ServiceMobile::ResolutionProfile::zurovAirshipBattleScale);
    Tremble(*airshipShake, 12, 15).SetId(*this);
    Tremble(*background, 5, 5).SetId(*this);
    playerBody->Refresh();
}

void ControllerZurovAirshipBattle::DeactivatePowers() {
    for (const Ref<Object>& power : powers) power->SetActive(false);
}

void ControllerZurovAirshipBattle::ExpandPower(int32_t index, float duration) {
    // This comes before the index is checked, so an unknown one still puts out the bursts that
    // were showing.
    DeactivatePowers();
    ScalePower(index, Spark, WholeScreen, duration);
}

void ControllerZurovAirshipBattle::ShrinkPower(int32_t index, float duration) {
    // The burst isn't switched off at the end: it stays active at scale 0 until DeactivatePowers.
    ScalePower(index, WholeScreen, 0, duration);
}

void ControllerZurovAirshipBattle::ScalePower(int32_t index, float from, float to, float duration) {
    if (index < 0 || static_cast<size_t>(index) >= powers.size())
        return Log::Error("[ControllerZurovAirshipBattle] There is no burst {}", index);
    Object& power = *powers[static_cast<size_t>(index)];
    // The scale is set before the burst appears, or it could show for a moment at the size its
    // last tween left.
    power.Rect().SetScale(from);
    power.SetActive(true);
    Tween::Scale(power, to, duration);
}

void ControllerZurovAirshipBattle::ShowDurez() {
    playerBody->Owner().SetActive(false);
    durez->SetActive(true);
}

void ControllerZurovAirshipBattle::ShowHero() {
    armour->SetActive(false);  // it stands there as Durez now
    playerBody->Owner().SetActive(true);
    playerBody->Owner().MoveLast();  // out of its glow
    // Read before he is moved, because it is also where he lands. With his own x at 300 and that
    // of Durez at 100, he is put at 100 and jumps by 300 - 100 = 200, back to 300. Only x is
    // borrowed; his height stays his own.
    const Vec2 place = playerBody->Rect().Position();
    playerBody->Rect().SetPosition({durez->Rect().Position().x, place.y});
    Tween::JumpBy(playerBody->Owner(), {place.x - durez->Rect().Position().x, 0}, TumbleHeight, 2, TumbleSeconds);
}

void ControllerZurovAirshipBattle::SpawnGFX(std::string_view name, float x, float y, float scale) {
    if (const auto effect = QuickFX::Play(name, *explosionsGFXContainer, x, y)) effect->Rect().SetScale(scale);
}

void ControllerZurovAirshipBattle::Kill() {
    // The trembles carry this scene as their id, so this stops them before it dissolves.
    Tween::Kill(*this);
    Dissolve();
    StoryScene::Kill();
}
