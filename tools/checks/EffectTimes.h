#pragma once

class ContentSource;

// Looks at whether the effect of every skill is over when the next creature acts.
class EffectTimes {
  public:
    static void Check(ContentSource& source);
};
