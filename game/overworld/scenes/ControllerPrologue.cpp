/*
 * Plays the prologue from a list of text commands. Initialize has to come first: it sets the
 * volumes and lets Update begin. Update then counts commandTimer_ down and, whenever it has run
 * out, carries out commands through Steps until one of them sets the timer again. Pictures,
 * flashes and subtitles run on as tweens beside the commands and carry PrologueId, so that Kill
 * can stop them together. The finish command and a skip by the player both end in Kill.
 */
#include "game/overworld/scenes/ControllerPrologue.h"

#include "engine/core/Time.h"
#include "engine/graphics/Look.h"
#include "engine/input/Input.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/save/SaveData.h"
#include "game/ui/MobileButtonController.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr const char* PrologueId = "prologue";
constexpr const char* Narration = "other/narration";
constexpr float VoiceGain = 2, MusicGain = 1.65f, MusicWithoutSave = 0.67f, FullSetting = 10;
// UntilNextFrame is just above 0: it ends the loop in Update for this frame and has run out by the
// next.
constexpr float SkipPromptSeconds = 2, UntilNextFrame = 1e-6f;
constexpr double FadeInSeconds = 15, ShadeSeconds = 1.5, BurnSeconds = 4, MusicFadeSeconds = 1.8;
constexpr double SlowDrift = 90;  // seconds; no picture stays that long
constexpr float FromAbove = 4;    // the scale at which figures begin
// A voice command of this many fields also brings its subtitle in fields 2 to 5; a shorter one
// only plays the clip.
constexpr size_t VoiceWithSubtitle = 6;

using Line = const VerbLine&;
using Prologue = ControllerPrologue;

// Starts from clear white each time, so a picture that was shown or tinted before fades in from
// nothing again.
void Show(Image& image, double seconds) {
    image.SetColor({1, 1, 1, 0});
    image.SetEnabled(true);
    Tween::Fade(image, 1, seconds).SetId(PrologueId);
}

// Works at once, without a fade, and skips images that aren't there, as the heroine may not be.
// Tweens on the images aren't ended here.
void Hide(std::initializer_list<Ref<Image>> images) {
    for (const Ref<Image>& image : images) {
        if (image) image->SetEnabled(false);
    }
}

void Drift(Image& image, float x, double seconds) {
    Tween::MoveX(image.Owner(), x, seconds).SetId(PrologueId);
}

// The figure appears at four times its size and shrinks to the given scale, as if it fell onto the
// picture.
void Drop(Image& figure, float scale, double seconds) {
    figure.SetEnabled(true);
    figure.Rect().SetScale(FromAbove);
    Tween::Scale(figure.Owner(), scale, seconds).SetId(PrologueId);
}

}  // namespace

// clang-format off
const StoryScene::Step<Prologue> Prologue::Steps[] = {
    {"wait", 1, [](Prologue& p, Line line) { p.commandTimer_ = Number(line, 1); }},
    {"voice", 1, [](Prologue& p, Line line) {
        // A clip that plays leaves the timer alone, so the next command follows in the same frame
        // and a wait has to make room for the words. A missing clip gives up the rest of this
        // frame.
        if (!p.PlayVoiceLine(line.Int(1).value_or(0))) p.commandTimer_ = UntilNextFrame;
        else if (line.Count() == VoiceWithSubtitle)
            p.SetSubtitle(line.Int(2).value_or(0), Number(line, 3), line.Int(4).value_or(0), Number(line, 5));
    }},
    {"fade-in", 0, [](Prologue& p, Line) { p.Begin(); }},
    {"fade-out", 1, [](Prologue& p, Line line) { p.End(Number(line, 1)); }},
    {"flash", 6, [](Prologue& p, Line line) { p.Flash(line); }},
    {"show-background-paper", 1, [](Prologue& p, Line line) { Show(*p.backgroundPaper, Number(line, 1)); }},
    {"move-background", 0, [](Prologue& p, Line) { Drift(*p.background, -2420, SlowDrift); }},
    {"burn-background", 0, [](Prologue& p, Line) { p.BurnBackground(); }},
    {"show-morvanth", 1, [](Prologue& p, Line line) { Show(*p.morvanth, Number(line, 1)); }},
    {"move-morvanth", 2, [](Prologue& p, Line line) { Drift(*p.morvanth, Number(line, 1), Number(line, 2)); }},
    {"hide-morvanth", 0, [](Prologue& p, Line) { Hide({p.backgroundPaper, p.morvanth}); }},
    {"show-tomb", 0, [](Prologue& p, Line) { p.ShowTomb(); }},
    {"hide-tomb", 0, [](Prologue& p, Line) { Hide({p.backgroundTomb, p.crown}); }},
    {"show-heroes", 1, [](Prologue& p, Line line) { p.ShowHeroes(Number(line, 1)); }},
    {"hide-heroes", 0, [](Prologue& p, Line) { Hide({p.backgroundHeroes, p.mirelle, p.orvek, p.hero, p.heroine}); }},
    {"show-battle", 0, [](Prologue& p, Line) { p.ShowBattle(); }},
    {"hide-battle", 0, [](Prologue& p, Line) { Hide({p.backgroundBattle, p.battleMorvanth, p.battleHeroes}); }},
    {"show-crowd", 0, [](Prologue& p, Line) { p.ShowCrowd(); }},
    {"hide-crowd", 0, [](Prologue& p, Line) { Hide({p.backgroundSky, p.statueMale, p.statueFemale, p.crowd}); }},
    {"finish", 0, [](Prologue& p, Line) { p.Kill(); }},
};
// clang-format on

void ControllerPrologue::Declare(Fields<ControllerPrologue>& fields) {
    fields("background", &Prologue::background);
    fields("backgroundPaper", &Prologue::backgroundPaper);
    fields("backgroundHeroes", &Prologue::backgroundHeroes);
    fields("backgroundTomb", &Prologue::backgroundTomb);
    fields("backgroundSky", &Prologue::backgroundSky);
    fields("morvanth", &Prologue::morvanth);
    fields("hero", &Prologue::hero);
    // May be missing from the scene, so code that uses it must check it first, as Hide does.
    fields("heroine", &Prologue::heroine).Optional();
    fields("orvek", &Prologue::orvek);
    fields("mirelle", &Prologue::mirelle);
    fields("backgroundBattle", &Prologue::backgroundBattle);
    fields("battleMorvanth", &Prologue::battleMorvanth);
    fields("battleHeroes", &Prologue::battleHeroes);
    fields("crown", &Prologue::crown);
    fields("statueMale", &Prologue::statueMale);
    fields("statueFemale", &Prologue::statueFemale);
    fields("crowd", &Prologue::crowd);
    fields("flash", &Prologue::flash);
    fields("subtitleBG", &Prologue::subtitleBG);
    fields("subtitleLabel", &Prologue::subtitleLabel);
    fields("voiceClips", &Prologue::voiceClips);
    fields("voiceSource", &Prologue::voiceSource);
    fields("bgmSource", &Prologue::bgmSource);
    fields("commands", &Prologue::commands);
    fields("skipButton", &Prologue::skipButton);
}

void ControllerPrologue::Perform(const VerbLine& line) {
    if (line.Text(1) == "initialize") Initialize();
}

void ControllerPrologue::Initialize() {
    fader->Cover();
    subtitleBG->SetAlpha(0);
    // Update carries out no command before this is set.
    blockingEventProgress = true;
    // Has to be read before the prologue sets its own volume, because Destroyed goes back to it.
    listenerVolumeBefore_ = AudioSource::ListenerVolume();
    AudioSource::SetListenerVolume(Configuration::MASTER_VOLUME_PROLOGUE);
    const SaveData* save = SaveData::current.get();
    // The settings count up to 10. A setting of 5 gives the voice 5 / 10 * 2 = 1 and the music 5 /
    // 10 * 1.65 = 0.825. Without a save there is no setting to read, and fixed volumes stand in.
    voiceSource->SetVolume(save ? static_cast<float>(save->volumeSFX) / FullSetting * VoiceGain : 1);
    bgmSource->SetVolume(save ? static_cast<float>(save->volumeBGM) / FullSetting * MusicGain : MusicWithoutSave);
    // On standalone platforms newSkipButton stays empty, and UpdateSkipPrompt checks for that
    // before it looks for a tap.
    if (!Configuration::IsGameplayPlatformStandalone())
        newSkipButton = UIPrefabLoader::Spawn<UIShortcutSkip>("ui-shortcut-skip", &Owner());
    skipButton->SetActive(false);
    SkipPrompt().SetActive(false);
    ScaleOnPhones(&ServiceMobile::ResolutionProfile::prologueScale);
}

void ControllerPrologue::Update() {
    if (!Configuration::IsGameplayPlatformMobile()) FillWindow();
    if (!blockingEventProgress) return;
    commandTimer_ -= Time::Delta();
    // Commands follow each other within one frame until one sets the timer above 0. A wait sets it
    // and doesn't add to it: if the timer stands at -0.02, "wait 2" makes it 2, not 1.98.
    while (commandIndex_ < commands.size() && commandTimer_ <= 0) {
        // The index moves on before the command runs, so each one gets a single try. A false
        // result ends the work for this frame only.
        if (!ExecuteCommand(commands[commandIndex_++])) break;
    }
    // A command may just have ended the scene, and Kill has put the prompt away; it must not come
    // up again.
    if (!IsKilled()) UpdateSkipPrompt();
}

bool ControllerPrologue::ExecuteCommand(std::string_view command) {
    return RunStep(*this, Steps, VerbLine(command), 0);
}

// --- The end

// The first press only shows how to skip, so that nobody does by accident.
void ControllerPrologue::UpdateSkipPrompt() {
    Object& prompt = SkipPrompt();
    if (prompt.IsActive()) {
        const bool isTapped = newSkipButton && MobileButtonController::WasTapped(newSkipButton->buttonBase);
        // The press that brings up the prompt goes through the other branch, so it can't skip as
        // well. While the prompt is up only plus or a tap on its button skips; other presses do
        // nothing and don't lengthen its two seconds.
        if (ManagerInput::PLUS_JUST_PRESSED() || isTapped) return PerformSkip();
        skipTimer_ -= Time::Delta();
        if (skipTimer_ <= 0) prompt.SetActive(false);
    } else if (ManagerInput::ACTION_IS_PRESSING() || ManagerInput::PLUS_JUST_PRESSED() ||
               ManagerInput::MINUS_JUST_PRESSED() || ScreenInput::GoesOn(ScreenInput::Finger::Down)) {
        prompt.SetActive(true);
        skipTimer_ = SkipPromptSeconds;
    }
}

void ControllerPrologue::PerformSkip() {
    // A skip can fall into the middle of a spoken line, so the voice is silenced here before the
    // common end.
    voiceSource->Stop();
    voiceSource->SetSound(nullptr);
    fader->Cover();
    Kill();
}

void ControllerPrologue::Kill() {
    // Stops the flashes, drifts and waiting subtitles before their objects go. The music fade
    // below starts afterwards and has no PrologueId, so it isn't stopped with them.
    Tween::Kill(PrologueId);
    SkipPrompt().SetActive(false);
    subtitleBG->Owner().SetActive(false);
    Tween::Fade(*bgmSource, 0, MusicFadeSeconds);
    Dissolve();
    StoryScene::Kill();
}

// Music that has begun meanwhile has chosen its own volume.
void ControllerPrologue::Destroyed() {
    if (AudioSource::ListenerVolume() == Configuration::MASTER_VOLUME_PROLOGUE)
        AudioSource::SetListenerVolume(listenerVolumeBefore_);
}

// --- The narrator

bool ControllerPrologue::PlayVoiceLine(int32_t line) {
    if (line < 1 || static_cast<size_t>(line) > voiceClips.size()) {
        Log::Error("[ControllerPrologue] There is no voice line {}", line);
        return false;
    }
    voiceSource->SetSound(voiceClips[static_cast<size_t>(line - 1)]);
    voiceSource->Play();
    return true;
}

void ControllerPrologue::SetSubtitle(int32_t line, float duration, int32_t followupLine, float followupDuration) {
    const auto show = [this](int32_t shown) {
        subtitleLabel->SetText(shown > 0 ? GameStrings::Get(Narration, shown) : "");
    };
    // The old sequence would otherwise put its next line, or its empty text, over the new one.
    subtitleSequence_.Kill();
    show(line);
    // Without a duration the text stays until another subtitle replaces it.
    if (duration <= 0) return;
    Sequence sequence(*this);
    sequence.SetId(PrologueId).Wait(duration);
    // The calls run after this method has returned, so they hold their own copies of show and of
    // the line number. With no second line the label is emptied right after the first wait.
    if (followupLine > 0) sequence.Call([=] { show(followupLine); }).Wait(followupDuration);
    subtitleSequence_ = sequence.Call([=] { show(0); });
}

// --- Pictures

void ControllerPrologue::Begin() {
    bgmSource->Play();
    Uncover(Black, FadeInSeconds);
    Tween::Fade(*subtitleBG, 1, ShadeSeconds).SetId(PrologueId);
}

void ControllerPrologue::End(float seconds) {
    Tween::Fade(*subtitleBG, 0, seconds).SetId(PrologueId);
    Cover(White, seconds).SetId(PrologueId);
}

// Fields 1 to 3 are the colour, 4 the rise, 5 the hold and 6 the fall. "flash 1 1 1 0.1 0.5 2" is
// white and over after 2.6 seconds. The timer isn't touched, so later commands run under the flash
// and can change the picture while it is covered.
void ControllerPrologue::Flash(const VerbLine& line) {
    flash->SetColor({Number(line, 1), Number(line, 2), Number(line, 3), 0});
    flash->SetEnabled(true);
    Sequence(*this)
        .SetId(PrologueId)
        .Append(Tween::Fade(*flash, 1, Number(line, 4)))
        .Wait(Number(line, 5))
        .Append(Tween::Fade(*flash, 0, Number(line, 6)))
        .Call([this] { flash->SetEnabled(false); });
}

void ControllerPrologue::BurnBackground() {
    const auto hide = [this] { background->SetEnabled(false); };
    // Where the burn shader isn't supported, the picture fades in the same four seconds. Both ways
    // end with it disabled, so the commands need not know which one ran.
    if (!Configuration::IsShaderComponentSupportedFromAssetBundles(Configuration::ShaderComponent::Burn)) {
        Tween::Fade(*background, 0, BurnSeconds).SetId(PrologueId).OnEnd(hide);
        return;
    }
    // The look costs time in every frame, so the picture gets it only now.
    const auto burn = std::make_shared<Look>(Look::Kind::Burn);
    background->SetLook(burn);
    // Both functions share ownership of the look, so it lives as long as the tween that drives its
    // first value to 1.
    Tween::Value(
        *background, [burn] { return burn->values[0]; }, [burn](float amount) { burn->values[0] = amount; }, 1,
        BurnSeconds)
        .SetId(PrologueId)
        .OnEnd(hide);
}

void ControllerPrologue::ShowTomb() {
    backgroundTomb->SetEnabled(true);
    // The fall works on the crown's scale and the drift on its place, so both can run at once.
    Drop(*crown, 1, 5);
    Drift(*crown, -110, 30);
    Drift(*backgroundTomb, 110, 45);
}

void ControllerPrologue::ShowHeroes(float seconds) {
    constexpr double DropSeconds = 0.2;
    Show(*backgroundHeroes, seconds);
    Drop(*mirelle, 0.32f, DropSeconds);
    // Goes by a distance from where the figure stands in the scene, while Drift is given the place
    // to reach.
    Tween::MoveBy(mirelle->Owner(), {-600, 0}, SlowDrift).SetId(PrologueId);
    Drop(*orvek, 0.54f, DropSeconds);
    Tween::MoveBy(orvek->Owner(), {600, 0}, SlowDrift).SetId(PrologueId);
    Drop(*hero, 0.43f, DropSeconds);
}

void ControllerPrologue::ShowBattle() {
    // The three fades begin together and last 1, 2 and 3 seconds, so the picture fills from the
    // back to the front while all of it already drifts.
    Show(*backgroundBattle, 1);
    Show(*battleMorvanth, 2);
    Show(*battleHeroes, 3);
    Drift(*battleHeroes, -2400, SlowDrift);
    Drift(*battleMorvanth, 1250, SlowDrift);
    Drift(*backgroundBattle, 500, SlowDrift);
}

void ControllerPrologue::ShowCrowd() {
    Show(*backgroundSky, 1);
    Show(*statueMale, 1.8);
    Show(*statueFemale, 1.8);
    Show(*crowd, 2.8);
    Drift(*crowd, 110, 30);
}
