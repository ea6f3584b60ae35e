#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// The title's theme behind the saved games, the account and the cloud. These scenes show one and the same evening:
// whoever goes from one to another by `GoTo` stays in it, and the music goes on.
class EveningMusic : public Registered<EveningMusic> {
  public:
    // What is to be seen of this scene fades out first.
    static void GoTo(const char* scene, Object& contents);
    static constexpr double SecondsToLeave = 0.1;

    bool goesOn = false;  // the scene before had the same evening

    void Created() override;
    void Started() override;

  private:
    static inline bool stays_ = false;  // on the way between two scenes
    static inline double began_ = 0;    // when the first of them did
};
