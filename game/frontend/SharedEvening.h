#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/skeleton/Skeleton.h"

// The saved games, the account and the cloud lie before one and the same evening: for whoever goes from one of these
// scenes to another by `GoTo`, its music plays on, its clouds drift on and its sails turn on.
class SharedEvening : public Registered<SharedEvening> {
  public:
    // What is to be seen of this scene fades out first.
    static void GoTo(const char* scene, Object& contents);
    static constexpr double SecondsToLeave = 0.1;

    bool goesOn = false;  // the scene before lay before it, too

    void Created() override;
    void Started() override;

  private:
    static inline bool stays_ = false;                                  // on the way between two scenes
    static inline double began_ = 0;                                    // when the first of them did
    static inline std::vector<std::shared_ptr<SkeletonData>> painted_;  // kept on that way
};
