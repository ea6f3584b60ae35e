/*
 * Connects buttons and a slider to one audio source. Created does the wiring, after which presses
 * act on the source directly, and Update reads the source anew to tell its state in words.
 */
#include "engine/gallery/GalleryPlayer.h"

#include <fmt/format.h>

#include "engine/gallery/GallerySounds.h"

void GalleryPlayer::Declare(Fields<GalleryPlayer>& fields) {
    fields("source", &GalleryPlayer::source_);
    fields("state", &GalleryPlayer::state_);
    fields("play", &GalleryPlayer::play_);
    fields("pause", &GalleryPlayer::pause_);
    fields("resume", &GalleryPlayer::resume_);
    fields("stop", &GalleryPlayer::stop_);
    fields("once", &GalleryPlayer::once_);
    fields("volume", &GalleryPlayer::volume_);
}

void GalleryPlayer::Created() {
    play_->OnClick([this] { Play(); });
    pause_->OnClick([this] { source_->Pause(); });
    resume_->OnClick([this] { source_->Resume(); });
    stop_->OnClick([this] { source_->Stop(); });
    once_->OnClick([this] { source_->PlayOnce(GallerySounds::Find("gallery/chime")); });
    // The slider takes over the source's volume before its handler exists, so setting it up can't
    // write a volume back.
    volume_->SetValueSilently(source_->GetVolume());
    volume_->OnChange([this](float volume) { source_->SetVolume(volume); });
}

void GalleryPlayer::Play() {
    // The intro plays once and the tune is queued behind it, so both have to be set before Play.
    source_->SetSound(GallerySounds::Find("gallery/intro"));
    source_->SetLoop(false);
    source_->SetNext(GallerySounds::Find("gallery/tune"), true);
    source_->Play();
}

void GalleryPlayer::Update() {
    const std::string name = source_->GetSound() == nullptr ? "nothing" : source_->GetSound()->Name();
    const std::string text =
        source_->IsPlaying() ? fmt::format("Playing {} at {:.0f} s", name, source_->Position()) : "Silence";
    // Seconds are shown whole, so the label is touched only when the text really differs, not at
    // every update.
    if (state_->GetText() != text) state_->SetText(text);
}
