#pragma once

// How finely the world is drawn. Where frames take much longer than they may it is drawn smaller and enlarged, by
// itself; what is written on it stays sharp. Nobody should see it change, so it rarely does.
class Detail {
  public:
    // Pixels of the world for each of the screen's, along a side.
    float Share() const;
    // After each frame that was shown: what it took and what it may take, in seconds.
    void FrameTook(double seconds, double wanted);

    static Detail& OfWorld();

  private:
    void Judge(double mean, double wanted);

    int step_ = 0;
    bool wasLong_ = false;     // the last frame
    int frames_ = 0;           // since the last judgement
    double seconds_ = 0;       // which they took
    double meanBefore_ = 0;    // what a frame took before the last step down
    bool isDoubtful_ = false;  // whether that step has helped
    double calm_ = 0;          // since when there has been time to spare
    double patience_ = 20;     // until a step up is tried
    double pause_ = 0;         // until the next step down may come
    enum class Last { Nothing, Down, Up } last_ = Last::Nothing;
};
