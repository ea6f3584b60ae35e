#include "LookKind.h"

namespace {

constexpr const char* PlainBody = R"(
vec4 Shade() { return texture(page, uv) * tint; }
)";

// In the order of Look::Kind.
constexpr LookKind Kinds[] = {
    {"plain", {}, {}, -1, PlainBody},     {"glow", {}, {}, -1, PlainBody},      {"ice", {}, {}, -1, PlainBody},
    {"lightning", {}, {}, -1, PlainBody}, {"plasma", {}, {}, -1, PlainBody},    {"noise", {}, {}, -1, PlainBody},
    {"hologram", {}, {}, -1, PlainBody},  {"waterfall", {}, {}, -1, PlainBody}, {"ghost", {}, {}, -1, PlainBody},
    {"dissolve", {}, {}, -1, PlainBody},  {"skycloud", {}, {}, -1, PlainBody},  {"burn", {}, {}, -1, PlainBody},
    {"gold", {}, {}, -1, PlainBody},      {"blend", {}, {}, -1, PlainBody},
};
static_assert(std::size(Kinds) == static_cast<size_t>(Look::Kind::Count));

}  // namespace

const LookKind& LookKind::Of(Look::Kind kind) {
    return Kinds[static_cast<size_t>(kind)];
}
