#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// A stage on which any template is shown as its owner would show it, with sample data, for those who work on screens:
//
//     lumoran --show ui-confirmation --size 2340x1080 --language ja
//
// In a window F5 opens it again, with the layout as it was saved last. Without a display its picture is taken. Rooms
// tell how their templates are shown; what nobody knows is merely spawned.
class Showcase : public Registered<Showcase> {
  public:
    using Opener = std::function<void(Showcase& stage)>;
    static void Add(std::string_view prefab, Opener open);
    // For whoever wants to see them all, in order.
    static const std::map<std::string, Opener, std::less<>>& All() { return openers; }

    // Builds the stage for one template, as a scene; false when there is none of that name.
    static bool BuildScene(std::string_view prefab);
    static Ref<Showcase> instance;

    // Once the game has started up.
    bool IsReady() const { return isReady_; }
    void Open(std::string_view prefab);
    void Clear();

    // For openers: what is spawned goes here, and is called once a frame as its owner would.
    Object& Stage() const { return Owner(); }
    void SetControl(std::function<void()> control) { control_ = std::move(control); }
    // For what plays by itself: without a display it is pictured at these seconds, not when it has come to rest.
    void PictureAt(std::vector<double> seconds) { pictureTimes_ = std::move(seconds); }
    // Tells what came of it, in a line of text on the stage.
    void Report(std::string_view text);

    void Created() override;
    void Started() override;
    void Update() override;

  private:
    static bool HasStartedUp();
    void Begin();
    Routine TakePicture();

    static std::map<std::string, Opener, std::less<>> openers;
    static std::string wanted;
    std::string shown_;
    std::function<void()> control_;
    std::vector<double> pictureTimes_;
    bool isReady_ = false;
};
