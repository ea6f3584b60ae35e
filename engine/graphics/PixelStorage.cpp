/*
 * Creates textures and fills them, blue first where the driver can both show and draw into that
 * format, otherwise red first. IsBlueFirst decides once for the whole run, so Create and Write
 * agree on the format. Callers give red-first pixels either way, and Write swaps them when needed.
 */
#include "engine/graphics/PixelStorage.h"

#include <GLES3/gl3.h>
// Behind the first one, which it needs.
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cstring>
#include <vector>

namespace {

bool HasExtension(const char* name) {
    GLint count = 0;
    glGetIntegerv(GL_NUM_EXTENSIONS, &count);
    for (GLint i = 0; i < count; i++) {
        const auto* known = reinterpret_cast<const char*>(glGetStringi(GL_EXTENSIONS, static_cast<GLuint>(i)));
        if (known != nullptr && std::strcmp(known, name) == 0) return true;
    }
    return false;
}

// Some drivers can show such textures, but not draw into them.
bool CanBeDrawnInto() {
    // The framebuffer that was bound is put back at the end, but the texture binding is not.
    GLint former = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &former);
    GLuint texture = 0, framebuffer = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, 4, 4, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    const bool isComplete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(former));
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteTextures(1, &texture);
    return isComplete && glGetError() == GL_NO_ERROR;
}

bool IsBlueFirst() {
    // Found out at the first call, which therefore needs a current context. The trial runs only if
    // the extension is there.
    static const bool isBlueFirst = HasExtension("GL_EXT_texture_format_BGRA8888") && CanBeDrawnInto();
    return isBlueFirst;
}

constexpr uint32_t Swapped(uint32_t pixel) {
    // Alpha and green stay, red and blue change places: 0xff112233 becomes 0xff332211.
    return (pixel & 0xff00ff00) | (pixel >> 16 & 0xff) | (pixel & 0xff) << 16;
}

}  // namespace

uint32_t PixelStorage::Create(int width, int height) {
    const bool isBlueFirst = IsBlueFirst();  // first: it binds textures of its own
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    if (isBlueFirst)
        glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, width, height, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
    else
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    // With the default, repeating, linear filtering would mix pixels of the opposite edge into the
    // border.
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    // The default filter for shrinking wants mipmaps. A blue-first texture has one level only and
    // would count as incomplete.
    for (const GLenum way : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, way, GL_LINEAR);
    return texture;
}

void PixelStorage::Write(int x, int y, int width, int height, const uint32_t* pixels) {
    if (!IsBlueFirst())
        return glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    // GL has read the pixels when glTexSubImage2D returns, so the next call may overwrite them.
    static std::vector<uint32_t> swapped;  // kept, so that writing takes no memory
    swapped.resize(static_cast<size_t>(width) * height);
    std::transform(pixels, pixels + swapped.size(), swapped.begin(), Swapped);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_BGRA_EXT, GL_UNSIGNED_BYTE, swapped.data());
}
