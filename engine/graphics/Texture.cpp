#include "Texture.h"

#include <algorithm>

#include "Log.h"
#include "Pages.h"
#include "QuickPicture.h"

namespace {

constexpr int LargestWhole = 1024;  // larger pictures are cut
constexpr int PieceSide = 512;
constexpr int PiecesPerFrame = 8;

// Large pictures on their way to the graphics memory, the first one first.
std::vector<const Texture*> underway;

Bounds BoundsOf(int x, int y, int width, int height) {
    const Vec2 min{static_cast<float>(x), static_cast<float>(y)};
    return {min, min + Vec2{static_cast<float>(width), static_cast<float>(height)}};
}

}  // namespace

struct Texture::State {
    // The pixels until they are uploaded: cells of a grid, row by row, those without any content empty.
    int width = 0, height = 0, cellSide = 0;
    std::vector<std::vector<uint32_t>> cells;

    std::vector<Piece> pieces;
    std::vector<Piece> sent;  // the first pieces of one that is on its way
    Renderer::PagePart part;  // where a small one lies
    int nextPiece = 0;
    bool isReady = false;
    bool isForeign = false;

    int Columns(int side) const { return (width + side - 1) / side; }
    int Rows(int side) const { return (height + side - 1) / side; }
    uint32_t PixelAt(int x, int y) const;
    void CopyRow(int x, int y, int count, uint32_t* to) const;
    void Place();
    void PlaceWhole();
    void SendPiece();
    void Finish();
};

uint32_t Texture::State::PixelAt(int x, int y) const {
    const auto& cell = cells[static_cast<size_t>(y / cellSide) * Columns(cellSide) + x / cellSide];
    if (cell.empty()) return 0;
    const int cellWidth = std::min(cellSide, width - x / cellSide * cellSide);
    return cell[static_cast<size_t>(y % cellSide) * cellWidth + x % cellSide];
}

// Beyond the picture's edges its outermost pixels go on.
void Texture::State::CopyRow(int x, int y, int count, uint32_t* to) const {
    const int row = std::clamp(y, 0, height - 1);
    while (count > 0) {
        const int column = std::clamp(x, 0, width - 1);
        const int cellStart = column / cellSide * cellSide;
        const int cellWidth = std::min(cellSide, width - cellStart);
        const int run = column != x ? 1 : std::min(count, cellStart + cellWidth - column);
        const auto& cell = cells[static_cast<size_t>(row / cellSide) * Columns(cellSide) + column / cellSide];
        if (cell.empty())
            std::fill_n(to, run, 0);
        else
            std::copy_n(cell.data() + static_cast<size_t>(row % cellSide) * cellWidth + (column - cellStart), run, to);
        x += run;
        to += run;
        count -= run;
    }
}

void Texture::State::Place() {
    if (std::max(width, height) <= LargestWhole) {
        PlaceWhole();
        Finish();
    }
}

void Texture::State::PlaceWhole() {
    std::vector<uint32_t> gathered;
    if (cells.size() > 1) {
        gathered.resize(static_cast<size_t>(width) * height);
        for (int y = 0; y < height; y++) CopyRow(0, y, width, gathered.data() + static_cast<size_t>(y) * width);
    }
    const std::vector<uint32_t>& pixels = cells.size() > 1 ? gathered : cells[0];
    if (pixels.empty()) return;
    const Bounds all = BoundsOf(0, 0, width, height);
    part = Pages::AllocatePart(width, height);
    if (part) {
        Pages::WritePart(part, pixels.data(), Pages::Border::Repeat);
        pieces.push_back({part.page, part.uv, all});
    } else {
        const uint32_t page = Pages::Create(width, height);
        Pages::Write(page, 0, 0, width, height, pixels.data());
        pieces.push_back({page, {{0, 0}, {1, 1}}, all});
    }
}

// A piece has a border with the outermost pixels of its neighbours, so that no seams show when it is drawn larger.
void Texture::State::SendPiece() {
    const int x = nextPiece % Columns(PieceSide) * PieceSide;
    const int y = nextPiece / Columns(PieceSide) * PieceSide;
    const int pieceWidth = std::min(PieceSide, width - x);
    const int pieceHeight = std::min(PieceSide, height - y);
    const int fullWidth = pieceWidth + 2, fullHeight = pieceHeight + 2;
    ++nextPiece;

    static std::vector<uint32_t> pixels;
    pixels.resize(static_cast<size_t>(fullWidth) * fullHeight);
    for (int row = 0; row < fullHeight; row++)
        CopyRow(x - 1, y - 1 + row, fullWidth, pixels.data() + static_cast<size_t>(row) * fullWidth);
    if (std::ranges::all_of(pixels, [](uint32_t pixel) { return pixel == 0; })) return;

    const uint32_t page = Pages::Create(fullWidth, fullHeight);
    Pages::Write(page, 0, 0, fullWidth, fullHeight, pixels.data());
    const Vec2 full{static_cast<float>(fullWidth), static_cast<float>(fullHeight)};
    const Vec2 border{1 / full.x, 1 / full.y};
    sent.push_back({page, {border, Vec2{1, 1} - border}, BoundsOf(x, y, pieceWidth, pieceHeight)});
}

void Texture::State::Finish() {
    if (!sent.empty()) pieces = std::move(sent);
    isReady = true;
    // Without a graphics memory nobody could read them back.
    if (Renderer::IsStarted()) cells = {};
}

std::shared_ptr<Texture> Texture::Create(Bitmap bitmap, std::string name) {
    std::shared_ptr<Texture> texture(new Texture);
    texture->name_ = std::move(name);
    texture->width_ = bitmap.width;
    texture->height_ = bitmap.height;
    texture->state_ = std::make_unique<State>();
    State& state = *texture->state_;
    state.width = bitmap.width;
    state.height = bitmap.height;
    state.cellSide = std::max({bitmap.width, bitmap.height, 1});
    state.cells.push_back(std::move(bitmap.pixels));
    state.isReady = state.width == 0;
    return texture;
}

std::shared_ptr<Texture> Texture::Decode(const Blob& bytes, std::string name) {
    const auto layout = QuickPicture::ReadLayout(bytes.view);
    const bool isCut = layout && layout->Columns() * layout->Rows() > 1 && layout->width <= Bitmap::LargestSide &&
                       layout->height <= Bitmap::LargestSide &&
                       int64_t{layout->width} * layout->height <= Bitmap::MostPixels;
    if (!isCut) {
        Bitmap bitmap = Bitmap::Decode(bytes, name);
        return bitmap ? Create(std::move(bitmap), std::move(name)) : nullptr;
    }
    std::vector<std::vector<uint32_t>> cells;
    for (int row = 0; row < layout->Rows(); row++) {
        for (int column = 0; column < layout->Columns(); column++) {
            auto cell = QuickPicture::UnpackPiece(bytes.view, column, row);
            if (!cell) {
                Log::Error("[Texture] The picture {} can't be read: its pixels are damaged", name);
                return nullptr;
            }
            cells.push_back(std::move(*cell));
        }
    }
    std::shared_ptr<Texture> texture = Create({}, std::move(name));
    texture->width_ = texture->state_->width = layout->width;
    texture->height_ = texture->state_->height = layout->height;
    texture->state_->cellSide = layout->pieceSize;
    texture->state_->cells = std::move(cells);
    texture->state_->isReady = false;
    return texture;
}

std::shared_ptr<Texture> Texture::OfPage(uint32_t page, int width, int height, std::string name) {
    std::shared_ptr<Texture> texture = Create({}, std::move(name));
    texture->width_ = width;
    texture->height_ = height;
    texture->state_->isForeign = true;
    texture->state_->pieces.push_back({page, {{0, 1}, {1, 0}}, BoundsOf(0, 0, width, height)});
    return texture;
}

Texture::~Texture() {
    if (state_->isForeign) return;
    if (!state_->isReady) std::erase(underway, this);
    if (state_->part) {
        Pages::FreePart(state_->part);
        return;
    }
    for (const auto* pieces : {&state_->pieces, &state_->sent})
        for (const Piece& piece : *pieces) Pages::Free(piece.page);
}

size_t Texture::MemoryBytes() const {
    return static_cast<size_t>(width_) * height_ * 4;
}

const std::vector<Texture::Piece>& Texture::Pieces() const {
    if (!state_->isReady) {
        state_->Place();
        if (!state_->isReady && std::ranges::find(underway, this) == underway.end()) underway.push_back(this);
    }
    return state_->pieces;
}

bool Texture::IsReady() const {
    return state_->isReady;
}

bool Texture::UploadSome(bool all) {
    if (underway.empty()) return false;
    int left = PiecesPerFrame;
    while (!underway.empty() && (all || left > 0)) {
        State& state = *underway.front()->state_;
        const size_t before = state.sent.size();
        state.SendPiece();
        if (state.sent.size() > before) --left;
        if (state.nextPiece < state.Columns(PieceSide) * state.Rows(PieceSide)) continue;
        state.Finish();
        underway.erase(underway.begin());
    }
    return true;
}

float Texture::AlphaAt(int x, int y) const {
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return 0;
    if (!state_->cells.empty() && !state_->isForeign) return static_cast<float>(state_->PixelAt(x, y) >> 24) / 255.0f;
    const Vec2 middle{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
    for (const Piece& piece : state_->pieces) {
        if (!piece.pixels.Contains(middle)) continue;
        const Vec2 part = middle - piece.pixels.min;
        const Vec2 size = piece.pixels.Size();
        const Vec2 uv = piece.uv.min + Vec2{part.x / size.x, part.y / size.y} * piece.uv.Size();
        return static_cast<float>(Pages::Read(piece.page, uv) >> 24) / 255.0f;
    }
    return 0;
}
