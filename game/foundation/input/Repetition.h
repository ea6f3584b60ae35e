#pragma once

// When something that is held counts again: after a moment, and then again and again, as the keys of a keyboard do.
class Repetition {
  public:
    // Amounts gather speed.
    enum class Pace { Steady, Growing };

    void Begin();  // it has been taken hold of
    bool IsDue(Pace pace);
    bool HasRun() const { return hasRun_; }

  private:
    double began_ = 0;
    double next_ = 0;
    bool hasRun_ = false;
};
