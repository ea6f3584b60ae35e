#include "game/core/UpwardLink.h"

namespace {

// Links in many sources are made before the program begins, in any order.
std::vector<std::string_view>& All() {
    static std::vector<std::string_view> names;
    return names;
}

}  // namespace

const std::vector<std::string_view>& UnfilledLinks::Names() {
    return All();
}

void UnfilledLinks::Add(std::string_view name) {
    All().push_back(name);
}

void UnfilledLinks::Remove(std::string_view name) {
    std::erase(All(), name);
}
