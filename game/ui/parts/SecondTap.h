#pragma once

class Object;

// A tap is easily followed by a second one on the same spot. Where something would be given up for good, that one must
// keep it.
namespace SecondTap {

// Two buttons side by side, "yes" on the right, change places when the finger was last where "yes" is. Whoever uses
// keys finds them where they always are.
void Keeps(Object& no, Object& yes);

}  // namespace SecondTap
