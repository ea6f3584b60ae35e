#pragma once

#include <vector>

#include "engine/scene/Image.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "game/data/DatabaseMonsters.h"
#include "game/ui/MobileButtonController.h"

// One of the creatures from which a new hero chooses, alive in its lantern.
class WidgetSlotStarter : public Registered<WidgetSlotStarter> {
  public:
    static void Declare(Fields<WidgetSlotStarter>& fields);
    static constexpr float BodyScale = 30;

    // Randomized ones come in all sizes, and are shown equally tall.
    void Populate(const DatabaseMonsters::Entry& species, bool randomized);
    // On phones: tapped in this frame.
    bool CheckMobileTrigger() const;
    // A little leap of joy.
    void Greet();
    // Where the cursor goes from here; none at the edge.
    enum class Side { Up, Down, Left, Right };
    WidgetSlotStarter* Neighbour(Side side) const;

    const DatabaseMonsters::Entry* data = nullptr;
    bool isLoaded = false;  // its creature can be seen

    Ref<SkeletonGraphic> skeleton;
    Ref<Image> element;
    Ref<Object> _mobileButtonCluster;  // may be missing
    std::vector<Ref<MobileButtonController>> _mobileButtonProxies;
};
