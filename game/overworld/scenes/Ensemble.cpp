/*
 * Builds one child object for each sprite of a painting and sets it breathing. The figures then
 * copy colour and visibility from the image on the owner in each update, so whoever fades that
 * image fades them all.
 */
#include "game/overworld/scenes/Ensemble.h"

#include <cmath>

#include "engine/scene/Object.h"
#include "game/overworld/scenes/Bobbing.h"

void Ensemble::Declare(Fields<Ensemble>& fields) {
    fields("figures", &Ensemble::figures);
}

void Ensemble::LetBreathe(Object& figure, size_t number) {
    constexpr float Breath = 0.008f, Quickest = 2.3f, Slower = 1.4f;
    constexpr float Golden = 0.618034f;  // multiples of it are spread evenly and never repeat
    // The fraction sets both pace and starting point. Number 0 gets 0.618 and breathes in 2.3 +
    // 1.4 * 0.618 = 3.17 seconds; number 1 gets 0.236 and 2.63.
    const float own = std::fmod(static_cast<float>(number + 1) * Golden, 1.0f);
    Bobbing& breath = figure.Add<Bobbing>();
    breath.stretch = Breath;
    breath.seconds = Quickest + Slower * own;
    breath.from = own;
}

void Ensemble::Created() {
    for (size_t i = 0; i < figures.size(); ++i) {
        Object& figure = Object::Create("figure", &Owner());
        Image& image = figure.Add<Image>();
        image.SetSprite(figures[i]);
        image.UseNativeSizeAndPivot();
        LetBreathe(figure, i);
        shown_.emplace_back(&image);
    }
    // Takes over the owner's colour at once, so the figures don't wait for the next update with
    // their own.
    Update();
}

void Ensemble::Update() {
    const Image* whole = Owner().Get<Image>();
    if (whole == nullptr) return;
    for (const Ref<Image>& figure : shown_) {
        figure->SetEnabled(whole->IsEnabled());
        figure->SetColor(whole->GetColor());
    }
}
