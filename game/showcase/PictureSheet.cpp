/*
 * Shrinks screen captures and lays them out in rows as one PNG. Add stores a reduced copy of each
 * picture; Write arranges all copies in the order they were added. The size of a copy is kept once
 * for the whole sheet, so all pictures added to it need the same size.
 */
#include "game/showcase/PictureSheet.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "engine/app/Application.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"

void PictureSheet::Add(const Bitmap& picture) {
    width_ = static_cast<int>(static_cast<float>(picture.width) * part_) / shrinking_;
    height_ = picture.height / shrinking_;
    // The width was rounded down to whole blocks, and the rest is split between both sides. At
    // 1920 wide, with a part of 0.68 and shrinking by 5, a copy is 261 wide, covers 1305 pixels
    // and starts at 307.
    const int left = (picture.width - width_ * shrinking_) / 2;
    std::vector<uint32_t> copy;
    copy.reserve(static_cast<size_t>(width_) * height_);
    const uint32_t count = static_cast<uint32_t>(shrinking_ * shrinking_);
    for (int y = 0; y < height_; y++) {
        for (int x = 0; x < width_; x++) {
            uint32_t sums[3] = {};
            // `i` runs through one square block: the remainder is the column in it, the quotient
            // the row. Each of the three colour bytes is averaged by itself, and the copy is made
            // opaque.
            for (uint32_t i = 0; i < count; i++) {
                const int fromX = left + x * shrinking_ + static_cast<int>(i) % shrinking_;
                const uint32_t pixel = picture.At(fromX, y * shrinking_ + static_cast<int>(i) / shrinking_);
                for (int part = 0; part < 3; part++) sums[part] += pixel >> (part * 8) & 255;
            }
            copy.push_back(0xff000000 | sums[0] / count | sums[1] / count << 8 | sums[2] / count << 16);
        }
    }
    copies_.push_back(std::move(copy));
}

void PictureSheet::Write(const std::string& name) const {
    constexpr int Gap = 3;
    const int count = static_cast<int>(copies_.size());
    // Rows are rounded up: 18 copies in 8 columns need 3. With fewer copies than columns the sheet
    // gets only as wide as needed.
    const int columns = std::min(columns_, count), rows = (count + columns_ - 1) / columns_;
    Bitmap sheet{columns * (width_ + Gap), rows * (height_ + Gap), {}};
    sheet.pixels.assign(static_cast<size_t>(sheet.width) * sheet.height, 0xff402d29);
    for (int i = 0; i < count; i++) {
        const int left = i % columns_ * (width_ + Gap), top = i / columns_ * (height_ + Gap);
        for (int y = 0; y < height_; y++) {
            std::copy_n(copies_[i].begin() + static_cast<ptrdiff_t>(y) * width_, width_,
                        sheet.pixels.begin() + static_cast<ptrdiff_t>(top + y) * sheet.width + left);
        }
    }
    const std::filesystem::path folder = Application::GetOptions().pictures;
    std::error_code error;
    // A failure isn't handled here; if the folder is missing, writing the file below gives the
    // reason.
    std::filesystem::create_directories(folder, error);
    const std::string file = (folder / (name + ".png")).string();
    const std::string reason = Files::ReplaceWith(file, sheet.ToPng());
    if (!reason.empty()) return Log::Error("[App] {} can't be written: {}", file, reason);
    std::printf("%s\n", file.c_str());
}
