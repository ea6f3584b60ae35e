/*
 * Makes each program when it is first asked for and keeps it until Stop. The four plain passes
 * have fixed slots in `simple`. Finish puts its shader together from the parts wanted and keeps
 * one program for each combination, so that a picture without blur or bloom does not sample their
 * textures.
 */
#include "engine/graphics/PassPrograms.h"

#include <array>

namespace {

std::array<Program, 4> simple;
std::array<Program, PassPrograms::PartCount> finishing;

const Program& Made(Program& program, const char* body) {
    if (!program) program = Program::ForPictures(body);
    return program;
}

// Four samples, one source pixel away along the diagonals, with weights that add up to 1 and so
// keep the brightness.
constexpr const char* ShrinkBody = R"(
vec4 Shade() {
    vec2 pixel = 1.0 / vec2(textureSize(page, 0));
    return 0.25 * (texture(page, uv + pixel * vec2(-1.0, -1.0)) + texture(page, uv + pixel * vec2(1.0, -1.0)) +
                   texture(page, uv + pixel * vec2(-1.0, 1.0)) + texture(page, uv + pixel * vec2(1.0, 1.0)));
}
)";

constexpr const char* BrightenBody = R"(
uniform vec4 limits;
vec4 Shade() {
    vec3 color = min(texture(page, uv).rgb, vec3(limits.z));
    float light = max(max(color.r, color.g), color.b);
    float knee = limits.x * limits.y + 0.0001;
    float soft = clamp(light - limits.x + knee, 0.0, 2.0 * knee);
    soft = soft * soft / (4.0 * knee);
    return vec4(color * max(soft, light - limits.x) / max(light, 0.0001), 1.0);
}
)";

// A bell of nine pixels in five samples, which lie between two pixels each.
constexpr const char* BlurBody = R"(
uniform vec4 way;
vec4 Shade() {
    vec4 sum = texture(page, uv) * 0.227;
    sum += (texture(page, uv + way.xy * 1.385) + texture(page, uv - way.xy * 1.385)) * 0.3162;
    sum += (texture(page, uv + way.xy * 3.231) + texture(page, uv - way.xy * 3.231)) * 0.0703;
    return sum;
}
)";

constexpr const char* CopyBody = R"(
vec4 Shade() { return texture(page, uv); }
)";

std::string FinishBody(uint32_t parts) {
    std::string body = R"(
uniform highp sampler2D blurred;
uniform highp sampler2D glow;
uniform vec4 blur;
uniform vec4 bloom;
uniform vec4 aberration;
uniform vec4 red;
uniform vec4 green;
uniform vec4 blue;
uniform vec4 frame;
)";
    // Later steps read the picture through Scene, so shifted colours are blurred as well.
    body += (parts & PassPrograms::Blurred) != 0
                ? "vec4 Scene(vec2 place) { return mix(texture(page, place), texture(blurred, place), blur.x); }\n"
                : "vec4 Scene(vec2 place) { return texture(page, place); }\n";
    body += "vec4 Shade() {\n    vec4 color = Scene(uv);\n";
    // The shift grows with the cube of the distance from the middle: in a corner it is a quarter
    // of aberration.x each way. Green stays in place.
    if ((parts & PassPrograms::Shifted) != 0)
        body += R"(
    vec2 away = (uv - 0.5) * dot(uv - 0.5, uv - 0.5) * aberration.x;
    color.r = Scene(uv + away).r;
    color.b = Scene(uv - away).b;
)";
    // Added after the shift, so the glow itself is not shifted.
    if ((parts & PassPrograms::Blooming) != 0) body += "    color.rgb += texture(glow, uv).rgb * bloom.rgb;\n";
    // Each output channel needs all the old ones, hence the copy. The fourth factor is multiplied
    // by alpha, so it acts as an offset where alpha is 1.
    if ((parts & PassPrograms::Graded) != 0)
        body += R"(
    vec4 old = color;
    color.rgb = clamp(vec3(dot(red, old), dot(green, old), dot(blue, old)), 0.0, 1.0);
)";
    // At frame.x 1 the corners keep half their light.
    if ((parts & PassPrograms::Framed) != 0) body += "    color.rgb *= 1.0 - frame.x * dot(uv - 0.5, uv - 0.5);\n";
    return body + "    return color;\n}\n";
}

}  // namespace

const Program& PassPrograms::Shrink() {
    return Made(simple[0], ShrinkBody);
}

const Program& PassPrograms::Brighten() {
    return Made(simple[1], BrightenBody);
}

const Program& PassPrograms::Blur() {
    return Made(simple[2], BlurBody);
}

const Program& PassPrograms::Copy() {
    return Made(simple[3], CopyBody);
}

const Program& PassPrograms::Finish(uint32_t parts) {
    if (parts == 0) return Copy();
    // `parts` is the index itself, so it has to stay below PartCount.
    Program& program = finishing[parts];
    if (program) return program;
    program = Program::ForPictures(FinishBody(parts));
    // The units are set once and need the program in use. Whoever draws with it binds the blurred
    // picture to unit 2 and the glow to unit 3.
    program.Use();
    program.SetUnit("blurred", 2);
    program.SetUnit("glow", 3);
    return program;
}

void PassPrograms::Stop() {
    for (Program& program : simple) program.Delete();
    for (Program& program : finishing) program.Delete();
}
