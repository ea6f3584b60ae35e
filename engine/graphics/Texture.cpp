#include "engine/graphics/Texture.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <numeric>

#include "engine/core/QuickPicture.h"
#include "engine/graphics/Pages.h"
#include "engine/graphics/PixelGrid.h"

namespace {

constexpr int LargestWhole = 1024;   // larger pictures are cut
constexpr int LargestAwaited = 512;  // drawing waits until these are unpacked; larger ones show a little later
constexpr int PieceSide = 510;       // with its border a power of two, which drivers and heaps store without waste
constexpr int PiecesPerFrame = 8;
// Of larger ones, too few would fit on a shared page: half of it would stay empty.
constexpr int LargestShared = 254;
// Large pictures are often empty in many places, which are left out in blocks of this side.
constexpr int BlockSide = 64;
// Drawn upright they can do with less: rain and effects are next to nothing but empty places.
constexpr int SmallBlockSide = 16;
constexpr float WorthCutting = 0.7f;  // as long as no more than this is left
// Looks may reach this far over the edge of what a picture shows.
constexpr int Margin = 8;

using Area = PixelGrid::Area;

// Large pictures on their way to the graphics memory, the first one first.
std::vector<const Texture*> underway;
bool areAwaited = false;
// Kept, so that sending takes no memory.
std::vector<uint32_t> sending;

struct Census {
    std::mutex mutex;  // workers make textures too
    std::map<uint64_t, const Texture*> byAge;
    uint64_t made = 0;
    uint64_t madeBeforeTidying = 0;
};

// Never destroyed: textures in other static objects may outlive it otherwise.
Census& All() {
    static Census& census = *new Census;
    return census;
}

bool IsAwaited(int width, int height) {
    return std::max(width, height) <= LargestAwaited;
}

Bounds BoundsOf(const Area& area) {
    const Vec2 min{static_cast<float>(area.x), static_cast<float>(area.y)};
    return {min, min + Vec2{static_cast<float>(area.width), static_cast<float>(area.height)}};
}

// A part of a picture, in rows that may go on around it.
struct Excerpt {
    const std::vector<uint32_t>& pixels;
    int width, height;  // of all of them
    int border;         // how many lie around the part on each side

    int Width() const { return width - 2 * border; }
    int Height() const { return height - 2 * border; }
    // A block of the part with its neighbours, from which it takes something when it is drawn larger.
    Area Around(const Area& block) const {
        const int left = std::max(block.x + border - 1, 0), top = std::max(block.y + border - 1, 0);
        return {left, top, std::min(block.x + border + block.width + 1, width) - left,
                std::min(block.y + border + block.height + 1, height) - top};
    }
};

bool IsOpaque(const std::vector<uint32_t>& pixels, int rowLength, const Area& area) {
    for (int y = area.y; y < area.y + area.height; y++) {
        const auto row = pixels.begin() + static_cast<std::ptrdiff_t>(y) * rowLength;
        if (!std::all_of(row + area.x, row + area.x + area.width, [](uint32_t pixel) { return pixel >> 24 == 255; }))
            return false;
    }
    return true;
}

bool IsEmpty(const std::vector<uint32_t>& pixels, int rowLength, const Area& area) {
    for (int y = area.y; y < area.y + area.height; y++) {
        const auto row = pixels.begin() + static_cast<std::ptrdiff_t>(y) * rowLength;
        if (std::any_of(row + area.x, row + area.x + area.width, [](uint32_t pixel) { return pixel != 0; }))
            return false;
    }
    return true;
}

// The smallest rectangle that holds everything, with a margin as far as the picture reaches.
Area FindContent(const std::vector<uint32_t>& pixels, int width, int height) {
    int left = width, right = 0, top = height, bottom = 0;
    for (int y = 0; y < height; y++) {
        const uint32_t* row = pixels.data() + static_cast<size_t>(y) * width;
        int first = 0, last = width;
        while (first < width && row[first] == 0) ++first;
        if (first == width) continue;
        while (last > right && row[last - 1] == 0) --last;
        left = std::min(left, first);
        right = std::max(right, last);
        top = std::min(top, y);
        bottom = y + 1;
    }
    if (bottom == 0) return {};
    left = std::max(left - Margin, 0);
    top = std::max(top - Margin, 0);
    return {left, top, std::min(right + Margin, width) - left, std::min(bottom + Margin, height) - top};
}

// Rectangles of blocks that hold everything.
std::vector<Area> FindBlocks(const Excerpt& part, int side) {
    const int width = part.Width(), height = part.Height();
    const auto isEmpty = [&part](const Area& block) { return IsEmpty(part.pixels, part.width, part.Around(block)); };
    std::vector<Area> found;
    for (int y = 0; y < height; y += side) {
        const int rows = std::min(side, height - y);
        for (int x = 0; x < width; x += side) {
            Area run{x, y, 0, rows};
            while (x < width && !isEmpty({x, y, std::min(side, width - x), rows})) x += side;
            run.width = std::min(x, width) - run.x;
            if (run.width == 0) continue;
            // The same run in the row above goes on.
            const auto above = std::ranges::find_if(found, [&run](const Area& one) {
                return one.x == run.x && one.width == run.width && one.y + one.height == run.y;
            });
            if (above != found.end())
                above->height += rows;
            else
                found.push_back(run);
        }
    }
    return found;
}

int SizeOf(const std::vector<Area>& areas) {
    return std::accumulate(areas.begin(), areas.end(), 0,
                           [](int sum, const Area& one) { return sum + one.width * one.height; });
}

// The smallest rectangle that holds all of them.
Area Join(const std::vector<Area>& areas) {
    Area all = areas.front();
    for (const Area& one : areas) {
        const int right = std::max(all.x + all.width, one.x + one.width);
        const int bottom = std::max(all.y + all.height, one.y + one.height);
        all.x = std::min(all.x, one.x);
        all.y = std::min(all.y, one.y);
        all.width = right - all.x;
        all.height = bottom - all.y;
    }
    return all;
}

}  // namespace

struct Texture::State {
    PixelGrid pixels;  // until they are uploaded
    struct Cut {
        std::vector<Piece> pieces;
        std::vector<Piece> blocks;
    };
    Cut shown;
    Cut sent;  // the first pieces of one that is on its way
    std::vector<uint32_t> pages;
    Pages::Part part;  // where a small one lies
    int nextPiece = 0;
    bool isReady = false;
    bool isAwaited = false;  // by the frame that shows it first

    bool IsWhole() const { return std::max(pixels.Width(), pixels.Height()) <= LargestWhole; }
    int PieceCount() const;
    void PlaceWhole();
    void SendPiece();
    void AddPieces(const Area& held, int x, int y, const Excerpt& part, const std::vector<Area>& blocks,
                   Cut& into) const;
    void Finish();
};

int Texture::State::PieceCount() const {
    return ((pixels.Width() + PieceSide - 1) / PieceSide) * ((pixels.Height() + PieceSide - 1) / PieceSide);
}

void Texture::State::PlaceWhole() {
    const int width = pixels.Width(), height = pixels.Height();
    pixels.Copy({0, 0, width, height}, sending);
    const Area content = FindContent(sending, width, height);
    if (content.width == 0) return;
    if (content.width != width || content.height != height) pixels.Copy(content, sending);
    if (std::max(content.width, content.height) <= LargestShared)
        part = Pages::AllocatePart(content.width, content.height);
    if (part) {
        Pages::WritePart(part, sending.data(), Pages::Border::Repeat);
        shown.pieces.push_back({part.page, part.uv, BoundsOf(content)});
        shown.blocks = shown.pieces;
    } else {
        pages.push_back(Pages::Create(content.width, content.height));
        Pages::Write(pages.back(), 0, 0, content.width, content.height, sending.data());
        AddPieces(content, content.x, content.y, {sending, content.width, content.height, 0},
                  {{0, 0, content.width, content.height}}, shown);
    }
}

// Adds blocks that have been found in a part of the picture, which begins at (x, y). The last page holds the area
// `held`.
void Texture::State::AddPieces(const Area& held, int x, int y, const Excerpt& part, const std::vector<Area>& blocks,
                               Cut& into) const {
    const Vec2 size{static_cast<float>(held.width), static_cast<float>(held.height)};
    const auto add = [&](const Area& block, std::vector<Piece>& to) {
        const Area inPicture{x + block.x, y + block.y, block.width, block.height};
        const Bounds onPage = BoundsOf({inPicture.x - held.x, inPicture.y - held.y, block.width, block.height});
        const Bounds uv{{onPage.min.x / size.x, onPage.min.y / size.y}, {onPage.max.x / size.x, onPage.max.y / size.y}};
        const bool isOpaque = IsOpaque(part.pixels, part.width, part.Around(block));
        to.push_back({pages.back(), uv, BoundsOf(inPicture), isOpaque});
    };
    for (const Area& block : blocks) add(block, into.pieces);
    const std::vector<Area> small = FindBlocks(part, SmallBlockSide);
    const bool isWorthIt = static_cast<float>(SizeOf(small)) < WorthCutting * static_cast<float>(SizeOf(blocks));
    if (isWorthIt)
        for (const Area& block : small) add(block, into.blocks);
    else
        into.blocks.insert(into.blocks.end(), into.pieces.end() - std::ssize(blocks), into.pieces.end());
}

// A piece has a border with the outermost pixels of its neighbours, so that no seams show when it is drawn larger. Its
// page is no larger than what there is to see.
void Texture::State::SendPiece() {
    const int columns = (pixels.Width() + PieceSide - 1) / PieceSide;
    const int x = nextPiece % columns * PieceSide;
    const int y = nextPiece / columns * PieceSide;
    const int width = std::min(PieceSide, pixels.Width() - x);
    const int height = std::min(PieceSide, pixels.Height() - y);
    ++nextPiece;
    pixels.Copy({x - 1, y - 1, width + 2, height + 2}, sending);
    const Excerpt part{sending, width + 2, height + 2, 1};
    const std::vector<Area> blocks = FindBlocks(part, BlockSide);
    if (blocks.empty()) return;

    const Area content = Join(blocks);
    const Area held{x + content.x - 1, y + content.y - 1, content.width + 2, content.height + 2};
    pages.push_back(Pages::Create(held.width, held.height));
    AddPieces(held, x, y, part, blocks, sent);
    if (content.width < width || content.height < height) pixels.Copy(held, sending);
    Pages::Write(pages.back(), 0, 0, held.width, held.height, sending.data());
}

void Texture::State::Finish() {
    if (!sent.pieces.empty()) shown = std::move(sent);
    isReady = true;
    // Without a graphics memory nobody could read them back.
    if (Pages::IsStarted()) pixels = {};
}

std::shared_ptr<Texture> Texture::Create(Bitmap bitmap, std::string name) {
    return Create(PixelGrid(std::move(bitmap)), std::move(name));
}

std::shared_ptr<Texture> Texture::Create(PixelGrid pixels, std::string name) {
    std::shared_ptr<Texture> texture(new Texture);
    texture->name_ = std::move(name);
    texture->width_ = pixels.Width();
    texture->height_ = pixels.Height();
    texture->state_ = std::make_unique<State>();
    texture->state_->isReady = pixels.IsEmpty();
    texture->state_->isAwaited = IsAwaited(pixels.Width(), pixels.Height());
    texture->state_->pixels = std::move(pixels);
    const std::lock_guard lock(All().mutex);
    All().byAge.emplace(texture->age_ = ++All().made, texture.get());
    return texture;
}

// Its size is known at once, and its pixels follow from the workers. Large ones take so much room that they wait until
// somebody wants to show them.
std::shared_ptr<Texture> Texture::Decode(const Blob& bytes, std::string name, Shown shown) {
    if (QuickPicture::Is(bytes.view)) {
        const QuickPicture::Layout layout = QuickPicture::ReadLayout(bytes.view).value_or(QuickPicture::Layout());
        const bool isAwaited = shown == Shown::AtOnce || IsAwaited(layout.width, layout.height);
        const bool canWait = shown == Shown::Later || !isAwaited;
        auto pixels = PixelGrid::Unpack(bytes, name,
                                        canWait ? Background::Batch::Start::WhenNeeded : PixelGrid::startOfUnpacking);
        if (!pixels) return nullptr;
        auto texture = Create(std::move(*pixels), std::move(name));
        texture->density_ = layout.density;
        texture->state_->isAwaited = isAwaited;
        return texture;
    }
    Bitmap bitmap = Bitmap::Decode(bytes, name);
    return bitmap ? Create(std::move(bitmap), std::move(name)) : nullptr;
}

std::shared_ptr<Texture> Texture::OfPage(uint32_t page, int width, int height, std::string name) {
    std::shared_ptr<Texture> texture = Create(PixelGrid(), std::move(name));
    texture->width_ = width;
    texture->height_ = height;
    State& state = *texture->state_;
    state.shown.pieces.push_back({page, {{0, 1}, {1, 0}}, BoundsOf({0, 0, width, height})});
    state.shown.blocks = state.shown.pieces;
    state.pages.push_back(page);
    return texture;
}

std::vector<std::pair<int, int>> Texture::LoadedSizes() {
    const std::lock_guard lock(All().mutex);
    std::vector<std::pair<int, int>> sizes;
    for (const auto& [age, texture] : All().byAge) sizes.emplace_back(texture->width_, texture->height_);
    return sizes;
}

Texture::~Texture() {
    {
        const std::lock_guard lock(All().mutex);
        All().byAge.erase(age_);
    }
    if (!state_->isReady) std::erase(underway, this);
    Pages::FreePart(state_->part);
    for (const uint32_t page : state_->pages) Pages::Free(page);
}

size_t Texture::MemoryBytes() const {
    return static_cast<size_t>(width_) * height_ * 4;
}

const std::vector<Texture::Piece>& Texture::Pieces() const {
    // Once on its way it comes between two frames: bodies whose parts lie on it would have some of them before the
    // rest.
    if (state_->isReady || std::ranges::find(underway, this) != underway.end()) return state_->shown.pieces;
    if (state_->IsWhole() && (state_->isAwaited || state_->pixels.IsUnpacked())) {
        state_->PlaceWhole();
        state_->Finish();
    } else {
        underway.push_back(this);
        UnpackNext();
    }
    return state_->shown.pieces;
}

const std::vector<Texture::Piece>& Texture::Blocks() const {
    Pieces();
    return state_->shown.blocks;
}

// While one is sent, the workers unpack the one behind it. All at once would need too much room.
void Texture::UnpackNext() {
    for (size_t i = 0; i < std::min<size_t>(underway.size(), 2); ++i) underway[i]->state_->pixels.WillBeRead();
}

bool Texture::AreSomeUnderway() {
    return !areAwaited && !underway.empty();
}

void Texture::SetAwaited(bool awaited) {
    areAwaited = awaited;
}

bool Texture::AreAwaited() {
    return areAwaited;
}

void Texture::WillBeShown() const {
    const bool isDrawn = PixelGrid::startOfUnpacking == Background::Batch::Start::AtOnce;
    if (isDrawn && !state_->isReady) state_->pixels.WillBeRead();
}

void Texture::PutAwayUnshown() {
    const std::lock_guard lock(All().mutex);
    for (const auto& [age, texture] : All().byAge) {
        if (age > All().madeBeforeTidying) break;
        const bool isAwaited = std::ranges::find(underway, texture) != underway.end();
        if (!texture->state_->isReady && !isAwaited) texture->state_->pixels.PutAway();
    }
    All().madeBeforeTidying = All().made;
}

bool Texture::IsReady() const {
    return state_->isReady;
}

bool Texture::UploadSome(bool all) {
    if (underway.empty()) return false;
    int left = PiecesPerFrame;
    while (!underway.empty() && (all || left > 0)) {
        const auto next = std::ranges::find_if(
            underway, [all](const Texture* texture) { return all || texture->state_->pixels.IsUnpacked(); });
        if (next == underway.end()) break;
        State& state = *(*next)->state_;
        const size_t before = state.pages.size();
        state.IsWhole() ? state.PlaceWhole() : state.SendPiece();
        if (state.pages.size() > before) --left;
        if (!state.IsWhole() && state.nextPiece < state.PieceCount()) continue;
        state.Finish();
        underway.erase(next);
        UnpackNext();
    }
    return true;
}

float Texture::AlphaAt(int x, int y) const {
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return 0;
    const auto toAlpha = [](uint32_t pixel) { return static_cast<float>(pixel >> 24) / 255.0f; };
    if (!state_->pixels.IsEmpty()) return toAlpha(state_->pixels.At(x, y));
    const Vec2 middle{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
    for (const Piece& piece : state_->shown.pieces) {
        if (!piece.pixels.Contains(middle)) continue;
        const Vec2 size = piece.pixels.Size();
        const Vec2 part = (middle - piece.pixels.min) * Vec2{1 / size.x, 1 / size.y};
        return toAlpha(Pages::Read(piece.page, Lerp(piece.uv.min, piece.uv.max, part)));
    }
    return 0;
}
