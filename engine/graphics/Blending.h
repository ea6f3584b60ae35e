#pragma once

// How what is drawn next goes on what is there already. The only place that tells the graphics card so: whoever draws
// names what he wants, and nobody finds what others have left behind.
class Blending {
  public:
    enum class Kind {
        Replace,  // nothing shines through, and nothing need be read: the quickest
        Cover,
        Add,
        Multiply,
        Screen,
        Subtract,
    };

    // Costs nothing when it is so already.
    static void Use(Kind kind);
    // With a new context.
    static void Start();
};
