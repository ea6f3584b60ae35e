#pragma once

// Reads the texts of the creatures' jointed bodies ahead of use, so that whoever shows one finds it parsed. Workers do
// the parsing; the main thread hands them one text a frame at most, and only while it has been granted time for it.
// Desktop editions and the PS4 start it during start-up; elsewhere the grants do nothing.
class ServiceSpineJSONPreloader {
  public:
    // Once a run; later calls do nothing.
    static void PreloadFrontMonsterSkeletons(float allowedInitialTimeSlice, int threadsToUse);

    static void AllowOneMoreLoad() { OneLoadAllowed = true; }
    static void ProvideTimeSlice(float seconds);  // at least that much from now on
    static int GetLoadedSkeletonCount();
    // Whether no more will come.
    static bool HasEnded();

    static inline float AllowedTimeForThreads = 0;  // seconds that are left
    static inline bool OneLoadAllowed = false;
};
