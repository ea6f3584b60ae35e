#pragma once

// A position that a finger drags along a line with two ends, as scrolled lists have it. While it is held it follows the
// finger, more and more unwillingly beyond an end; let go, it glides on and slows down, and springs back to the end
// that it has passed. Frames of any length lead to the same place.
class Glide {
  public:
    double Position() const { return position_; }
    bool IsHeld() const { return isHeld_; }
    bool IsMoving() const { return !isHeld_ && (speed_ != 0 || wheel_ != 0 || Beyond() != 0); }
    // False for its last creeping to rest, which nobody sees.
    bool IsSeenMoving() const;

    // The farthest position, and how much of the line can be seen.
    void SetRange(double end, double view);
    void JumpTo(double position);  // at once, and stays there
    void Roll(double distance) { wheel_ += distance; }

    void Hold(double point);
    void Follow(double point);
    void LetGo();

    // True when the position has changed.
    bool Step(double seconds);

  private:
    double Beyond() const;  // how far it is past an end
    double Yielding(double position) const;
    void StepFree(double seconds);

    double position_ = 0;
    double end_ = 0;
    double view_ = 1;
    double speed_ = 0;  // a second
    double wheel_ = 0;  // what the wheel still wants to go
    bool isHeld_ = false;
    double heldAt_ = 0;    // the finger's point for position 0, resistance not counted
    double held_ = 0;      // where the finger wants it
    double measured_ = 0;  // where it was at the last step
};
