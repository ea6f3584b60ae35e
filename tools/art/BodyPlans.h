#pragma once

#include <string_view>
#include <vector>

class Figure;

// The bodies that creatures are built on. Each stands its figure on the ground, gives it joints, and fastens the places
// where traits go: head, top, brow, nose, ears, horns, cheeks, neck, body, belly, back, wings, hands, feet, tail ...
struct BodyPlan {
    std::string_view name;
    void (*build)(Figure& figure);
    // Degrees by which it is turned: long bodies show their flank once they are grown, and tall ones their chest.
    float turnGrown;
    float turnBehind;
};

// None for an unknown name.
const BodyPlan* FindBodyPlan(std::string_view name);

namespace BodyPlans {

void Beast(Figure& figure);    // on four legs
void Upright(Figure& figure);  // on two legs, with arms
void Bird(Figure& figure);
void Fish(Figure& figure);     // swims in the air
void Serpent(Figure& figure);  // head raised; coiled, or under way while it is young
void Insect(Figure& figure);   // six legs
void Crab(Figure& figure);
void Snail(Figure& figure);
void Thing(Figure& figure);  // whatever its recipe's own pieces make of it

}  // namespace BodyPlans
