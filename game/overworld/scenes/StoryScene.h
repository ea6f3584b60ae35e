#pragma once

#include <algorithm>
#include <functional>
#include <string_view>

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"
#include "game/map/script/VerbLine.h"
#include "game/ui/parts/FaderLayer.h"
#include "game/ui/screen/ServiceMobile.h"

// A set piece of the story that covers the map, and that a map's script leads line by line: "submarine,godown".
// MapScenes opens it and hands it the lines; content/maps/SetPieces.md lists them.
class StoryScene : public Component {
  public:
    static void Declare(Fields<StoryScene>& fields);

    // One line of the script, the one that opened the scene included. Unknown steps do nothing.
    virtual void Perform(const VerbLine& line) = 0;
    // Ends it. It takes no more lines, and its object goes a little later.
    virtual void Kill();
    void Started() override;
    bool IsKilled() const { return isKilled_; }
    // What is covered stays so.
    void ComeOutOfTheDark(double seconds);

    // While it is set, the map and its script stand still.
    bool blockingEventProgress = false;

    Ref<Object> pictures;  // all that lies below the fader
    Ref<FaderLayer> fader;

  protected:
    template <class Scene>
    struct Step {
        std::string_view word;
        size_t values;  // that have to follow the word
        void (*run)(Scene& scene, const VerbLine& line);
    };
    // Runs the step that a field of the line names. False, with an error line, when it lacks values.
    template <class Scene, size_t Count>
    static bool RunStep(Scene& scene, const Step<Scene> (&steps)[Count], const VerbLine& line, size_t field = 1) {
        const auto step = std::ranges::find(steps, field == 0 ? line.Verb() : line.Text(field), &Step<Scene>::word);
        if (step == std::end(steps)) return true;
        if (!line.Has(field + step->values)) {
            Log::Error("[StoryScene] \"{}\" lacks something", line.AsWritten());
            return false;
        }
        step->run(scene, line);
        return true;
    }
    static float Number(const VerbLine& line, size_t field) { return line.Float(field).value_or(0); }

    // Calls back when the pictures that the scene begins with are there, so that nobody sees it put itself together.
    // Something hides it until then.
    void WhenPainted(std::function<void()> call);
    // The fader takes the colour, and leaves the painted scene or covers it.
    void Uncover(const Color& color, double seconds, std::function<void()> ended = nullptr);
    Tween Cover(const Color& color, double seconds);
    // A fader that covers the scene gives way to what lies behind, so that the scene doesn't vanish with a jerk.
    void Dissolve();

    // On phones the pictures get the size that suits the screen. Returns their scale.
    float ScaleOnPhones(float ServiceMobile::ResolutionProfile::*scale);
    // In the highest and the widest windows the pictures grow until they fill them. Once a frame, since windows change.
    void FillWindow();
    // For ever.
    static Tween Tremble(Object& target, float strength, float vibrato);

    static constexpr Color White = FaderLayer::White, Black = FaderLayer::Black;
    double secondsUntilGone_ = 2;

  private:
    bool isKilled_ = false;
    RoutineHandle painting_;
    Ref<Object> dark_;  // behind the pictures, where they are too small
};
