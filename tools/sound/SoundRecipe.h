#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/sound/Curve.h"

// How a sound is made: some layers, each a tone or a noise of its own shape. content/sounds/README.md explains the
// words.
struct SoundRecipe {
    enum class Source { Sine, Triangle, Square, Saw, Noise, Crackle, String, Bell, Voice };

    struct Layer {
        Source source = Source::Sine;
        float length = 0.2f;  // seconds
        float start = 0;
        Curve pitch{440};  // Hz; of a crackle, how many sparks a second
        float level = 1;

        float attack = 0.002f;  // seconds
        float hold = 0;         // the part of the rest that stays loud
        float fall = 2;         // how steeply it dies away after that

        Curve low{0}, high{0}, band{0};  // filters, in Hz; 0: none
        float ring = 0.8f;               // how strongly they ring
        Curve width{0.5f};               // of a square
        float damp = 0.3f;               // of a string
        std::vector<std::string> vowels;
        float throat = 1;  // above 1 for a smaller head

        Curve wobbleRate{0}, wobbleDepth{0};  // the pitch goes up and down: Hz, half-tones
        Curve shakeRate{0}, shakeDepth{0};    // the level does: Hz, 0..1
        float modulator = 0;                  // a second tone bends the first: its pitch as a multiple, and how far
        Curve modulation{0};
        float drive = 0;  // above 0 it gets rough

        int times = 1;     // played so often
        float gap = 0.1f;  // seconds from one to the next
        float step = 1;    // what each does to the pitch
        float fade = 1;    // and to the level
        float loose = 0;   // 0..1: how little they care for time and pitch
    };

    std::vector<Layer> layers;
    float level = 0;  // dB, against all other sounds
    float room = 0;   // how much of it comes back from the walls
    float echoTime = 0;
    float echo = 0;
    float loop = 0;   // seconds after which it begins again; 0: it ends
    float pitch = 1;  // of all layers

    using ByName = std::map<std::string, SoundRecipe, std::less<>>;
    using Complain = std::function<void(int line, const std::string& reason)>;

    // A name with words about the whole sound, then its layers, indented.
    static void ReadAll(std::string_view text, ByName& into, const Complain& complain);
    // One layer: "noise 0.4 low 900>200 fall 3".
    static Layer ReadLayer(std::string_view text, std::string& reason);
};
