#pragma once

#include <functional>
#include <optional>

#include "engine/core/Files.h"

// The stories that were replaced, for whoever wants them back: the files of the slots, under their own names, in a
// folder beside them for each time. What a restore has replaced here and what an upload has replaced in the cloud lie
// apart. A folder goes once each of its stories is elsewhere too, just as it was: what has become of a story may lack
// something that its player misses.
class KeptStories {
  public:
    enum class Of { Device, Cloud };
    // Puts one slot's file there; does nothing for an empty slot. False when it can't.
    using Put = std::function<bool(int32_t slot, const Files::Path& to)>;

    // Gives the new folder: an empty path when there was nothing to keep, none when it could not be kept. The earlier
    // ones stay until the stories have really been replaced.
    static std::optional<Files::Path> Keep(Of side, const Put& put);
    // After the latest ones were kept. Elsewhere is in a slot or a later folder.
    static void ForgetEarlier(Of side, const Files::Path& latest);

    // The same file under a second name where the disk can do that, else a copy. The first needs no room.
    static bool Link(const Files::Path& from, const Files::Path& to);
};
