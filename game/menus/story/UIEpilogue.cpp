/*
 * Plays the narrator's clip and builds a picture in time with it. Initialize picks the clip by the
 * player's gender and starts it; from then on Update puts in a layer every 0.9 seconds or so,
 * shows subtitles by the clip's position and darkens the screen near its end.
 * blockingEventProgress both holds the script and keeps Update working, until NextLayer finds the
 * layers used up and the sound over.
 */
#include "game/menus/story/UIEpilogue.h"

#include "engine/core/Time.h"
#include "game/core/GameStrings.h"
#include "game/overworld/scenes/Ensemble.h"
#include "game/save/SaveData.h"

namespace {

// Shared by the fades that Reveal starts, so that Kill can end them with one call.
constexpr const char* Id = "epilogue";
constexpr double BackgroundSeconds = 10, LayerFadeSeconds = 4, DuskSeconds = 2;
constexpr float SecondsPerLayer = 0.9f;
constexpr float VoiceGain = 2, FullSetting = 10;

struct Subtitle {
    double at;  // seconds of the clip
    int32_t his, hers;
};
// Must stay sorted by time, since Update looks at nothing but the next entry. His and hers differ
// in the line at 9 seconds alone.
constexpr Subtitle Subtitles[] = {{0, 61, 61},  {9, 62, 63},  {16, 64, 64}, {22, 65, 65},  {28, 66, 66},
                                  {32, 67, 67}, {36, 68, 68}, {41, 69, 69}, {42.5, 70, 70}};

void Reveal(Image& image, double seconds) {
    image.SetColor({1, 1, 1, 0});
    Tween::Fade(image, 1, seconds).SetId(Id);
}

}  // namespace

void UIEpilogue::Declare(Fields<UIEpilogue>& fields) {
    fields("backgroundDisplay", &UIEpilogue::backgroundDisplay);
    fields("templateLayer", &UIEpilogue::templateLayer);
    fields("hero", &UIEpilogue::hero);
    fields("layerSprites", &UIEpilogue::layerSprites);
    fields("source", &UIEpilogue::source);
    fields("maleClip", &UIEpilogue::maleClip);
    fields("femaleClip", &UIEpilogue::femaleClip);
    fields("subtitleLabel", &UIEpilogue::subtitleLabel);
}

void UIEpilogue::Perform(const VerbLine& line) {
    if (line.Text(1) == "initialize") Initialize();
    if (line.Text(1) == "kill") Kill();
}

void UIEpilogue::Initialize() {
    const SaveData* save = SaveData::current.get();
    isMale_ = save == nullptr || save->IsPlayerMale();
    blockingEventProgress = true;
    Reveal(*backgroundDisplay, BackgroundSeconds);
    Reveal(*hero, LayerFadeSeconds);
    source->SetLoop(false);
    // Without a save the volume is 1. Otherwise a setting of 5 gives 5 / 10 * 2 = 1, and the full
    // setting of 10 gives 2.
    source->SetVolume(save ? static_cast<float>(save->volumeSFX) / FullSetting * VoiceGain : 1);
    source->SetSound(isMale_ ? maleClip : femaleClip);
    source->Play();
}

void UIEpilogue::Update() {
    if (!blockingEventProgress) return;
    const Sound* tune = source->GetSound().get();
    // isDusk_ makes this happen once, though the condition stays true for the last two seconds. A
    // scene without a clip doesn't darken.
    if (!isDusk_ && tune != nullptr && source->Position() > tune->Seconds() - DuskSeconds) {
        isDusk_ = true;
        Cover(Black, DuskSeconds);
    }
    layerTimer_ += Time::Delta();
    if (layerTimer_ >= SecondsPerLayer) {
        layerTimer_ = 0;
        NextLayer();
    }
    // The end of the table is tested before it is read. A subtitle stays until the next one
    // replaces it.
    if (subtitleIndex_ == std::size(Subtitles) || Subtitles[subtitleIndex_].at > source->Position()) return;
    const Subtitle& subtitle = Subtitles[subtitleIndex_++];
    subtitleLabel->SetText(GameStrings::Get("revision-b/171-epilogue", isMale_ ? subtitle.his : subtitle.hers));
}

void UIEpilogue::NextLayer() {
    if (layerIndex_ == layerSprites.size()) {
        // With the layers used up, this is asked again at each turn of the layer timer, so the
        // script may go on up to about 0.9 seconds after the sound has ended.
        blockingEventProgress = source->IsPlaying();
        return;
    }
    Object& layer = templateLayer->Owner().Clone(templateLayer->Owner().Parent());
    Image& image = *layer.Get<Image>();
    image.SetSprite(layerSprites[layerIndex_++]);
    image.UseNativeSizeAndPivot();
    // The index has already moved on, so the first layer is passed as 1.
    Ensemble::LetBreathe(layer, layerIndex_);
    Reveal(image, LayerFadeSeconds);
    // Comes last, when the copy has its own picture and is transparent; earlier it could show the
    // template's.
    layer.SetActive(true);
}

void UIEpilogue::Kill() {
    subtitleLabel->SetText("");
    Tween::Kill(Id);
    Owner().SetActive(false);
    StoryScene::Kill();
}
