/*
 * Keeps a picture as square cells that background work fills from packed bytes, and hands out its
 * pixels. A finished bitmap becomes one single cell, while Unpack reads just the layout and leaves
 * the cells to PlanUnpacking, which PutAway calls again to drop them. At and Copy finish the
 * unpacking before they read.
 */
#include "engine/graphics/PixelGrid.h"

#include <algorithm>
#include <atomic>

#include "engine/core/Log.h"
#include "engine/core/QuickPicture.h"

namespace {

void ReportDamage(std::string_view source) {
    Log::Error("[PixelGrid] The picture {} can't be read: it is damaged", source);
}

}  // namespace

// One cell as large as the longer side holds everything, so that the readers need no second way.
// The 1 keeps divisions by cellSide_ possible for an empty bitmap, whose cells_ stay null.
PixelGrid::PixelGrid(Bitmap bitmap)
    : width_(bitmap.width), height_(bitmap.height), cellSide_(std::max({bitmap.width, bitmap.height, 1})) {
    if (!bitmap) return;
    cells_ = std::make_shared<Cells>(1);
    cells_->front() = std::move(bitmap.pixels);
}

std::optional<PixelGrid> PixelGrid::Unpack(Blob bytes, std::string source, Background::Batch::Start start) {
    const auto layout = QuickPicture::ReadLayout(bytes.view);
    if (!layout || !Bitmap::IsSound(layout->width, layout->height)) {
        ReportDamage(source);
        return std::nullopt;
    }
    PixelGrid grid;
    grid.width_ = layout->width;
    grid.height_ = layout->height;
    grid.cellSide_ = layout->pieceSize;
    grid.packed_ = std::move(bytes);
    grid.source_ = std::move(source);
    grid.PlanUnpacking(start);
    return grid;
}

void PixelGrid::PlanUnpacking(Background::Batch::Start start) {
    // Both counts round up: 1000 x 600 pixels in cells of 256 make 4 columns and 3 rows, so 12
    // cells.
    const int columns = Columns(), count = columns * ((height_ + cellSide_ - 1) / cellSide_);
    cells_.reset(new Cells(static_cast<size_t>(count)),
                 [](const Cells* cells) { Background::Discard(std::shared_ptr<const Cells>(cells)); });
    // The job holds the cells weakly: once PutAway has replaced them or the last grid is gone, the
    // remaining calls return at once. Each call writes an element of its own, and isDamaged lets
    // just the first failure into the log.
    auto unpackCell = [bytes = packed_, source = source_, columns, wanted = std::weak_ptr(cells_),
                       isDamaged = std::make_shared<std::atomic<bool>>()](int i) {
        const std::shared_ptr<Cells> cells = wanted.lock();
        if (cells == nullptr) return;
        if (auto cell = QuickPicture::UnpackPiece(bytes.view, i % columns, i / columns))
            (*cells)[static_cast<size_t>(i)] = std::move(*cell);
        else if (!isDamaged->exchange(true))
            ReportDamage(source);
    };
    unpacking_ = Background::Batch(count, std::move(unpackCell), start);
}

void PixelGrid::PutAway() {
    // Pixels from a bitmap stay, since there is nothing to unpack them from again.
    if (packed_ && unpacking_.HasBegun()) PlanUnpacking(Background::Batch::Start::WhenNeeded);
}

uint32_t PixelGrid::At(int x, int y) const {
    unpacking_.Finish();
    const auto& cell = (*cells_)[static_cast<size_t>(y / cellSide_) * Columns() + x / cellSide_];
    if (cell.empty()) return 0;
    // Cells at the right edge are narrower, and so are their rows: with width 1000 and cells of
    // 256, x = 900 lies in a cell of 1000 - 768 = 232.
    const int cellWidth = std::min(cellSide_, width_ - x / cellSide_ * cellSide_);
    return cell[static_cast<size_t>(y % cellSide_) * cellWidth + x % cellSide_];
}

void PixelGrid::Copy(const Area& area, std::vector<uint32_t>& into) const {
    unpacking_.Finish();
    into.resize(static_cast<size_t>(area.width) * area.height);
    for (int row = 0; row < area.height; row++)
        CopyRow(area.x, area.y + row, area.width, into.data() + static_cast<size_t>(row) * area.width);
}

void PixelGrid::CopyRow(int x, int y, int count, uint32_t* to) const {
    const int row = std::clamp(y, 0, height_ - 1);
    while (count > 0) {
        const int column = std::clamp(x, 0, width_ - 1);
        const int cellStart = column / cellSide_ * cellSide_;
        const int cellWidth = std::min(cellSide_, width_ - cellStart);
        // Outside the picture one edge pixel is repeated at a time, inside a run goes to the
        // cell's end: x = -2 and count = 5 give 1, 1 and 3 in a wide enough cell.
        const int run = column != x ? 1 : std::min(count, cellStart + cellWidth - column);
        const auto& cell = (*cells_)[static_cast<size_t>(row / cellSide_) * Columns() + column / cellSide_];
        if (cell.empty())
            std::fill_n(to, run, 0);
        else
            std::copy_n(cell.data() + static_cast<size_t>(row % cellSide_) * cellWidth + (column - cellStart), run, to);
        x += run;
        to += run;
        count -= run;
    }
}
