/*
 * Hands out page numbers and keeps the size, texture and, for shared pages, the allocator behind
 * each. Until Start, writes are copied into a list, which Start plays back in order; from then on
 * Write makes a missing texture and uploads at once. Small pictures go through AllocatePart,
 * WritePart and FreePart, which find room on shared pages and account for the border. Stop deletes
 * the textures but leaves blank entries, so that old numbers still lie within the list.
 */
#include "engine/graphics/Pages.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <utility>

#include "engine/graphics/PartAllocator.h"
#include "engine/graphics/PixelStorage.h"

namespace {

struct Waiting {
    uint32_t page;
    int x, y, width, height;
    std::vector<uint32_t> pixels;
};

std::vector<uint32_t> unusedNumbers;
std::vector<Waiting> waiting;
std::vector<uint32_t> bordered;  // kept, so that writing takes no memory
bool isStarted = false;

// A picture with one more pixel on each side.
const uint32_t* AddBorder(const uint32_t* pixels, int width, int height, Pages::Border border) {
    // All zero, so for a clear border only the inner rows need copying.
    bordered.assign(static_cast<size_t>(width + 2) * (height + 2), 0);
    const bool repeats = border == Pages::Border::Repeat;
    // With Repeat, y runs from -1 to height, and the clamp turns these two outer rows into copies
    // of the first and the last one. A picture of 3 by 2 becomes 5 by 4.
    for (int y = repeats ? -1 : 0; y < height + (repeats ? 1 : 0); y++) {
        const uint32_t* from = pixels + static_cast<size_t>(std::clamp(y, 0, height - 1)) * width;
        uint32_t* to = bordered.data() + static_cast<size_t>(y + 1) * (width + 2);
        std::copy_n(from, width, to + 1);
        if (!repeats) continue;
        to[0] = from[0];
        to[width + 1] = from[width - 1];
    }
    return bordered.data();
}

}  // namespace

// Entry 0 exists from the start and stays blank, so that IsShared(0) is simply false.
std::vector<Pages::Page> Pages::pages_(1);
size_t Pages::bytes_ = 0;
size_t Pages::mostBytes_ = 0;

uint32_t Pages::Add(const Page& page) {
    if (unusedNumbers.empty()) {
        pages_.push_back(page);
        return static_cast<uint32_t>(pages_.size()) - 1;
    }
    const uint32_t number = unusedNumbers.back();
    unusedNumbers.pop_back();
    pages_[number] = page;
    return number;
}

// The white spot has to be the first rectangle: it then lies at 0, 0, where White points to the
// middle of its centre pixel. It also counts as a rectangle in use, so a shared page without
// pictures has a count of 1.
uint32_t Pages::AddShared() {
    const uint32_t number = Create(SharedSize, SharedSize);
    pages_[number].parts = std::make_shared<PartAllocator>(SharedSize, SharedSize);
    PartAllocator::Place corner;
    pages_[number].parts->Allocate(3, 3, corner);
    const std::vector<uint32_t> white(9, 0xffffffff);
    Write(number, 0, 0, 3, 3, white.data());
    return number;
}

// `page` is what the draw call uses so far, and it stays as it was when the answer is false. With
// 4 and 5 shared: 0 joined with 4 becomes 4, 4 joined with 0 stays 4, and 4 with 5 fails.
bool Pages::Join(uint32_t& page, uint32_t other) {
    if (page == other || (other == 0 && IsShared(page))) return true;
    if (page != 0 || !IsShared(other)) return false;
    page = other;
    return true;
}

uint32_t Pages::AnyShared() {
    // The lowest number wins, and FreePart relies on this to tell which page has to stay.
    for (uint32_t number = 1; number < pages_.size(); number++)
        if (IsShared(number)) return number;
    return AddShared();
}

Pages::Part Pages::AllocatePart(int width, int height) {
    if (width <= 0 || height <= 0 || std::max(width, height) > LargestPart) return {};
    PartAllocator::Place place;
    // Not a mere question: where it says yes, the room is already taken.
    const auto fits = [&](uint32_t number) {
        return IsShared(number) && pages_[number].parts->Allocate(width + 2, height + 2, place);
    };
    uint32_t number = 1;
    while (number < pages_.size() && !fits(number)) number++;
    if (number == pages_.size()) {
        number = AddShared();
        // Cannot fail on a new page: the white spot takes a shelf of 4 rows, which leaves 1020,
        // and the largest part needs 510.
        fits(number);
    }
    // The place includes the border, so the picture begins one pixel further in. A part of 20 by
    // 20, first on a new page, gets the place 0, 4 and lies at 1, 5.
    const Vec2 at{static_cast<float>(place.x + 1), static_cast<float>(place.y + 1)};
    const Vec2 size{static_cast<float>(width), static_cast<float>(height)};
    return {number, place.x + 1, place.y + 1, width, height, {at / SharedSize, (at + size) / SharedSize}};
}

void Pages::WritePart(const Part& part, const uint32_t* pixels, Border border) {
    if (!part) return;
    Write(part.page, part.x - 1, part.y - 1, part.width + 2, part.height + 2,
          AddBorder(pixels, part.width, part.height, border));
}

void Pages::FreePart(const Part& part) {
    // After Stop the entries are blank, so parts still held from before end here.
    if (!part || part.page >= pages_.size() || !IsShared(part.page)) return;
    PartAllocator& parts = *pages_[part.page].parts;
    // Back to the border's corner, as the allocator knows a rectangle only by its exact place.
    parts.Free({part.x - 1, part.y - 1});
    // Only the white spot is left. The first page stays, since plain colours are drawn with it.
    if (parts.Count() > 1 || part.page == AnyShared()) return;
    Free(part.page);
}

uint32_t Pages::Create(int width, int height) {
    return Add({width, height, 0, false, nullptr});
}

// The mark keeps Texture from making a texture, and Free and Stop from deleting the owner's. Its
// memory is not counted either.
uint32_t Pages::Adopt(int width, int height) {
    return Add({width, height, 0, true, nullptr});
}

void Pages::Write(uint32_t page, int x, int y, int width, int height, const uint32_t* pixels) {
    if (isStarted) {
        // Called for its effect: the first write makes the texture.
        Texture(page);
        Upload(pages_[page], x, y, width, height, pixels);
    } else {
        waiting.push_back({page, x, y, width, height, {pixels, pixels + static_cast<size_t>(width) * height}});
    }
}

void Pages::Upload(const Page& page, int x, int y, int width, int height, const uint32_t* pixels) {
    glBindTexture(GL_TEXTURE_2D, page.texture);
    PixelStorage::Write(x, y, width, height, pixels);
}

// Gives 0 for blank entries and for adopted pages that have no texture yet. A shared page of 1024
// by 1024 adds 4194304 bytes.
uint32_t Pages::Texture(uint32_t number) {
    Page& page = pages_[number];
    if (page.texture != 0 || page.isAdopted || page.width == 0) return page.texture;
    page.texture = PixelStorage::Create(page.width, page.height);
    bytes_ += static_cast<size_t>(page.width) * page.height * 4;
    mostBytes_ = std::max(mostBytes_, bytes_);
    return page.texture;
}

uint32_t Pages::Read(uint32_t number, Vec2 uv) {
    const Page& page = pages_[number];
    if (page.texture == 0) return 0;
    GLuint framebuffer = 0;
    GLint former = 0;
    // Remembered and bound again below, so that drawing goes on into the same target.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &former);
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, page.texture, 0);
    uint32_t pixel = 0;
    glReadPixels(static_cast<int>(uv.x * static_cast<float>(page.width)),
                 static_cast<int>(uv.y * static_cast<float>(page.height)), 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(former));
    glDeleteFramebuffers(1, &framebuffer);
    return pixel;
}

void Pages::Free(uint32_t number) {
    if (number == 0 || number >= pages_.size()) return;
    Page& page = pages_[number];
    if (page.texture != 0 && !page.isAdopted) {
        glDeleteTextures(1, &page.texture);
        bytes_ -= static_cast<size_t>(page.width) * page.height * 4;
    }
    // Otherwise Start would write the old pixels onto whichever page gets this number next.
    std::erase_if(waiting, [number](const Waiting& one) { return one.page == number; });
    page = {};
    unusedNumbers.push_back(number);
}

void Pages::Start() {
    isStarted = true;
    // The flag is set by now, so Write uploads instead of adding to the list again.
    for (const Waiting& one : std::exchange(waiting, {}))
        Write(one.page, one.x, one.y, one.width, one.height, one.pixels.data());
}

bool Pages::IsStarted() {
    return isStarted;
}

void Pages::Stop() {
    isStarted = false;
    for (const Page& page : pages_)
        if (page.texture != 0 && !page.isAdopted) glDeleteTextures(1, &page.texture);
    // Numbers are not used again: some pictures may still hold theirs.
    std::ranges::fill(pages_, Page{});
    // With this list empty, Add appends behind the blank entries.
    unusedNumbers.clear();
    waiting.clear();
    bytes_ = 0;
}
