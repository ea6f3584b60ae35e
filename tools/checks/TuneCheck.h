#pragma once

class ContentSource;

// Reads all music and sounds as those do who play them, which takes much longer.
class TuneCheck {
  public:
    static void Run(ContentSource& source);
};
