/*
 * Pairs a texture with a framebuffer that draws into it, and carries pictures from there to the
 * screen or into ordinary memory. Resize has to come before Bind, since until then the framebuffer
 * is 0, which stands for the screen. Read takes its pixels from whichever framebuffer is bound at
 * that moment.
 */
#include "engine/graphics/Target.h"

#include <GLES3/gl3.h>

#include <algorithm>

#include "engine/graphics/Blending.h"
#include "engine/graphics/Pages.h"
#include "engine/graphics/PassPrograms.h"
#include "engine/graphics/PixelStorage.h"
#include "engine/graphics/Screen.h"

Target::~Target() {
    if (Pages::IsStarted()) Delete();
}

void Target::Resize(int width, int height) {
    if (width == width_ && height == height_) return;
    Delete();
    // Only after Delete, which sets both to 0.
    width_ = width;
    height_ = height;
    texture_ = PixelStorage::Create(width, height);
    glGenFramebuffers(1, &framebuffer_);
    // It stays bound afterwards, but the viewport is still the old one until Bind sets it.
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_, 0);
}

void Target::Bind() const {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glViewport(0, 0, width_, height_);
}

void Target::BindScreen() {
    const Vec2 size = Screen::Size();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, static_cast<int>(size.x), static_cast<int>(size.y));
}

void Target::CopyToScreen() const {
    BindScreen();
    Blending::Use(Blending::Kind::Replace);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture_);
    for (const GLenum way : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, way, GL_NEAREST);  // pixel by pixel
    PassPrograms::Copy().Use();
    Program::CoverTarget();
}

Bitmap Target::Read(int width, int height) {
    Bitmap bitmap{width, height, std::vector<uint32_t>(static_cast<size_t>(width) * height)};
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.pixels.data());
    // The lowest row comes first.
    for (int y = 0; y < height / 2; y++) {
        // Of 5 rows, 0 changes places with 4 and 1 with 3, while 2 stays.
        const auto row = bitmap.pixels.begin() + static_cast<std::ptrdiff_t>(y) * width;
        std::swap_ranges(row, row + width, bitmap.pixels.end() - static_cast<std::ptrdiff_t>(y + 1) * width);
    }
    return bitmap;
}

void Target::Delete() {
    if (texture_ != 0) glDeleteTextures(1, &texture_);
    if (framebuffer_ != 0) glDeleteFramebuffers(1, &framebuffer_);
    // With zeros a second call deletes nothing, and Resize to the former size creates both anew.
    texture_ = framebuffer_ = 0;
    width_ = height_ = 0;
}
