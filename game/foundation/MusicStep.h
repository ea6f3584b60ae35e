#pragma once

// What tours say to have music played as the map, a battle and its end do: "music play rudo/cheerful", "music victory".
struct MusicStep {
    static void AddToTours();
};
