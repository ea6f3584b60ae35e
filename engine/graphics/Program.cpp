/*
 * Builds shader programs from a fixed head, a body that defines Shade(), and a main that calls it.
 * The constructor compiles, links and looks up the common uniforms; the setters then write to
 * whichever program is current, so Use() has to come before them. Programs have no destructor:
 * Delete() must be called while the context still exists.
 */
#include "engine/graphics/Program.h"

#include <GLES3/gl3.h>

#include "engine/core/Log.h"
#include "engine/graphics/Mesh.h"

namespace {

// Everything is highp, also what is read from textures: the software renderer has to convert each number of half
// precision, at a fraction of the speed.
constexpr const char* GraphicsVertexSource = R"(#version 300 es
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 pageAt;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 rectangle;
uniform vec3 place[2];
uniform vec4 light;
out vec4 tint;  // first: some versions of the software renderer take the first one for the colour, whatever it is
out vec2 uv;
out vec2 at;
flat out vec2 size;
void main() {
    vec3 from = vec3(position, 1.0);
    gl_Position = vec4(dot(place[0], from), dot(place[1], from), 0.0, 1.0);
    uv = pageAt;
    at = rectangle.xy / 8191.0;
    size = rectangle.zw;
    tint = color * light;
}
)";

// Only declarations: the body follows and may use all of them. The inputs must match the outputs
// of the vertex shader in name and type.
constexpr const char* GraphicsFragmentSource = R"(#version 300 es
precision highp float;
uniform highp sampler2D page;
uniform highp sampler2D grain;
uniform vec4 values[2];
uniform vec4 lookColor;
uniform float seconds;
in vec4 tint;
in vec2 uv;
in vec2 at;
flat in vec2 size;
out vec4 result;
)";

// A rectangle that covers everything.
constexpr const char* PictureVertexSource = R"(#version 300 es
out vec2 uv;
void main() {
    uv = vec2(gl_VertexID > 0 && gl_VertexID < 4 ? 1.0 : 0.0, gl_VertexID > 1 && gl_VertexID < 5 ? 1.0 : 0.0);
    gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
}
)";

constexpr const char* PictureFragmentSource = R"(#version 300 es
precision highp float;
uniform highp sampler2D page;
in vec2 uv;
out vec4 result;
)";

// Stands behind the body, because GLSL wants Shade() declared before it is called.
constexpr const char* Main = "void main() { result = Shade(); }\n";

// A shader that fails is logged and still returned, so that the constructor can attach and delete
// it like others.
GLuint Compile(GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint isDone = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isDone);
    if (isDone != 0) return shader;
    char message[512] = {};
    glGetShaderInfoLog(shader, sizeof(message), nullptr, message);
    Log::Error("[Program] A shader can't be compiled: {}", message);
    return shader;
}

}  // namespace

Program Program::ForGraphics(const std::string& body) {
    return {GraphicsVertexSource, GraphicsFragmentSource + body + Main};
}

Program Program::ForPictures(const std::string& body) {
    return {PictureVertexSource, PictureFragmentSource + body + Main};
}

// Needs no vertex data: the vertex shader makes the corners from gl_VertexID. 0 to 2 give (0,0),
// (1,0), (1,1), and 3 to 5 give (1,1), (0,1), (0,0), two triangles that fill the target.
void Program::CoverTarget() {
    glDrawArrays(GL_TRIANGLES, 0, 6);
}

Program::Program(const char* vertexSource, const std::string& fragmentSource) : id_(glCreateProgram()) {
    const GLuint shaders[] = {Compile(GL_VERTEX_SHADER, vertexSource),
                              Compile(GL_FRAGMENT_SHADER, fragmentSource.c_str())};
    for (const GLuint shader : shaders) glAttachShader(id_, shader);
    glLinkProgram(id_);
    // Attached shaders are only marked here and go together with the program.
    for (const GLuint shader : shaders) glDeleteShader(shader);
    // A uniform that the program lacks gives -1, which glUniform ignores. So programs for pictures
    // can do without these.
    place_ = glGetUniformLocation(id_, "place");
    values_ = glGetUniformLocation(id_, "values");
    color_ = glGetUniformLocation(id_, "lookColor");
    seconds_ = glGetUniformLocation(id_, "seconds");
    // Uniforms go to the current program, so this must come before SetUnit. The new program stays
    // current. "page" keeps unit 0, the default.
    Use();
    SetUnit("grain", 1);
}

// Copies share the id, and only this object learns that it is gone.
void Program::Delete() {
    if (id_ != 0) glDeleteProgram(id_);
    id_ = 0;
}

void Program::Use() const {
    glUseProgram(id_);
}

void Program::SetPlace(const Transform& place) const {
    // Each row is multiplied with (position, 1), so the target's x is a * x + b * y + place.x.
    const float rows[] = {place.a, place.b, place.x, place.c, place.d, place.y};
    glUniform3fv(place_, 2, rows);
}

void Program::SetLook(const LookSettings& settings, float seconds) const {
    glUniform4fv(values_, 2, settings.values.data());
    glUniform4f(color_, settings.color.r, settings.color.g, settings.color.b, settings.color.a);
    glUniform1f(seconds_, seconds);
}

void Program::Set(const char* name, float a, float b, float c, float d) const {
    // Looked up by name at each call. The compiler may drop a uniform that the body doesn't use,
    // and then nothing is set.
    const GLint place = glGetUniformLocation(id_, name);
    if (place >= 0) glUniform4f(place, a, b, c, d);
}

void Program::SetUnit(const char* name, int unit) const {
    const GLint place = glGetUniformLocation(id_, name);
    if (place >= 0) glUniform1i(place, unit);
}
