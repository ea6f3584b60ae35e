/*
 * Packs pictures into separately compressed pieces, so that one piece can be unpacked without the
 * others. A packed picture is a 16-byte header, a table of piece sizes row by row, and the pieces
 * in the same order. A dyed picture holds pairs of colours and the name of another picture, and
 * can be unpacked only after Join has put that picture's bytes behind them. Reading goes through
 * Split, which parts the two, then ReadLayout, which checks header and table, and then FindPiece
 * and UnpackPlain.
 */
#include "engine/core/QuickPicture.h"

#include <zstd.h>

#include <cmath>
#include <cstring>
#include <map>
#include <memory>
#include <unordered_map>

namespace {

constexpr std::string_view Mark = "LPIC";
constexpr size_t HeaderBytes = 16;
constexpr std::string_view DyeMark = "LDYE";
constexpr size_t DyeHeaderBytes = 8;
constexpr int PieceSize = 512;
constexpr int LargestSide = 32768;
// The number of colours is stored in one byte, where 0 marks a piece without a colour list.
constexpr size_t MostColors = 255;

struct PiecePlace {
    size_t offset = 0;
    size_t length = 0;
};

// Lowest byte first, on any machine: 00 02 00 00 reads as 512. The caller makes sure that four
// bytes stand at `at`.
int ReadInt(std::string_view bytes, size_t at) {
    uint32_t value = 0;
    for (int i = 3; i >= 0; i--) value = value << 8 | static_cast<uint8_t>(bytes[at + i]);
    return static_cast<int>(value);
}

// Counterpart of ReadInt; keeps the low 32 bits of the value.
void AppendInt(std::string& bytes, size_t value) {
    for (int shift = 0; shift < 32; shift += 8) bytes.push_back(static_cast<char>(value >> shift));
}

// The colours that replace another picture's, and that picture.
struct Dyed {
    std::string_view colors;  // pairs, sorted by the first
    std::string_view original;
    std::string_view picture;  // empty before it is joined

    // Binary search over pairs of 8 bytes, the old colour and then the new one. They are compared
    // unsigned, the order in which PackDyed writes them. A colour without a pair stays as it is.
    uint32_t Of(uint32_t color) const {
        size_t from = 0, to = colors.size() / 8;
        while (from < to) {
            const size_t middle = (from + to) / 2;
            const auto found = static_cast<uint32_t>(ReadInt(colors, middle * 8));
            if (found == color) return static_cast<uint32_t>(ReadInt(colors, middle * 8 + 4));
            (found < color ? from : to) = found < color ? middle + 1 : middle;
        }
        return color;
    }
};

// Any picture; one that stands alone has no colours to replace.
Dyed Split(std::string_view bytes) {
    // All parts are views into `bytes` and live no longer than it does. A dyed picture that is cut
    // short gives empty parts, which ReadLayout then refuses.
    if (!bytes.starts_with(DyeMark)) return {{}, {}, bytes};
    if (bytes.size() < DyeHeaderBytes) return {};
    const int sizes = ReadInt(bytes, DyeMark.size());
    // One number holds both sizes: 3 colours and a name of 10 bytes are 3 | 10 << 16 = 655363. The
    // mask after the shift removes the copies of the sign bit.
    const size_t colors = static_cast<size_t>(sizes & 0xffff) * 8, name = static_cast<size_t>(sizes >> 16 & 0xffff);
    if (bytes.size() < DyeHeaderBytes + colors + name) return {};
    return {bytes.substr(DyeHeaderBytes, colors), bytes.substr(DyeHeaderBytes + colors, name),
            bytes.substr(DyeHeaderBytes + colors + name)};
}

// Offsets count from the start of the picture itself, so `bytes` must already be past any dye. The
// table has no offsets, only sizes, so the place of a piece is the sum of all sizes before it.
std::optional<PiecePlace> FindPiece(std::string_view bytes, const QuickPicture::Layout& layout, int index) {
    const size_t count = static_cast<size_t>(layout.Columns()) * layout.Rows();
    size_t offset = HeaderBytes + count * 4;
    if (bytes.size() < offset) return std::nullopt;
    for (int i = 0; i < index; i++) offset += static_cast<uint32_t>(ReadInt(bytes, HeaderBytes + i * 4));
    const size_t length = static_cast<uint32_t>(ReadInt(bytes, HeaderBytes + index * 4));
    // Comparing with what is left, not with offset + length, rules out an overflow of the sum.
    if (offset > bytes.size() || length > bytes.size() - offset) return std::nullopt;
    return PiecePlace{offset, length};
}

// The colours of a piece and each pixel's place among them; false when there are too many.
bool CollectColors(const std::vector<uint32_t>& pixels, std::vector<uint32_t>& colors, std::string& places) {
    std::unordered_map<uint32_t, uint8_t> known;
    places.reserve(pixels.size());
    for (const uint32_t pixel : pixels) {
        // Neighbouring pixels are often equal, and a repeat is settled here without a lookup in
        // the map.
        if (!places.empty() && pixel == colors[static_cast<uint8_t>(places.back())]) {
            places.push_back(places.back());
            continue;
        }
        const auto [found, isNew] = known.try_emplace(pixel, static_cast<uint8_t>(colors.size()));
        if (isNew) {
            // The 256th different colour ends the attempt. `colors` and `places` are then half
            // filled, and PackPiece does not use them.
            if (colors.size() == MostColors) return false;
            colors.push_back(pixel);
        }
        places.push_back(static_cast<char>(found->second));
    }
    return true;
}

// Tried on our pictures: nearly as small as the highest level makes them, in a fifth of its time.
std::string Compress(std::string_view plain) {
    // The explicit settings replace what level 16 would choose for the same parameters.
    // ZSTD_compressBound makes the buffer large enough for the worst case, and the frame records
    // its plain size, which UnpackPiece needs.
    const std::unique_ptr<ZSTD_CCtx, size_t (*)(ZSTD_CCtx*)> packer(ZSTD_createCCtx(), ZSTD_freeCCtx);
    const std::pair<ZSTD_cParameter, int> settings[] = {{ZSTD_c_compressionLevel, 16},
                                                        {ZSTD_c_strategy, ZSTD_btopt},
                                                        {ZSTD_c_searchLog, 5},
                                                        {ZSTD_c_targetLength, 256},
                                                        {ZSTD_c_minMatch, 3}};
    for (const auto& [parameter, value] : settings) ZSTD_CCtx_setParameter(packer.get(), parameter, value);
    std::string packed(ZSTD_compressBound(plain.size()), '\0');
    packed.resize(ZSTD_compress2(packer.get(), packed.data(), packed.size(), plain.data(), plain.size()));
    return packed;
}

std::string PackPiece(const std::vector<uint32_t>& pixels, int width) {
    // A piece of nothing but zeros takes no bytes beyond its 0 in the size table; the reader gives
    // it back as an empty list.
    if (std::all_of(pixels.begin(), pixels.end(), [](uint32_t pixel) { return pixel == 0; })) return {};
    std::string plain;
    std::vector<uint32_t> colors;
    std::string places;
    // With a colour list the plain form is the count, 4 bytes a colour and 1 byte a pixel: 262185
    // bytes for 512 x 512 pixels in 10 colours, against 1048577 without one.
    if (CollectColors(pixels, colors, places)) {
        plain.push_back(static_cast<char>(colors.size()));
        plain.append(reinterpret_cast<const char*>(colors.data()), colors.size() * 4);
        plain += places;
    } else {
        plain.resize(1 + pixels.size() * 4);
        auto* out = reinterpret_cast<uint8_t*>(plain.data()) + 1;
        const auto* in = reinterpret_cast<const uint8_t*>(pixels.data());
        const size_t row = static_cast<size_t>(width) * 4;
        // Each byte is stored as its difference from the byte one row above, modulo 256, and the
        // first row as it is. Smooth areas become small repeating values that compress well. 3
        // below 5 is stored as 254, and 254 + 5 gives 3 again. The byte before `out` stays 0, the
        // mark of this form.
        for (size_t i = 0; i < pixels.size() * 4; i++) out[i] = i < row ? in[i] : in[i] - in[i - row];
    }
    return Compress(plain);
}

bool UnpackPlain(const std::vector<uint8_t>& plain, int width, const Dyed& dyed, std::vector<uint32_t>& pixels) {
    const size_t colorCount = plain[0];
    if (colorCount == 0) {
        // The exact size is checked before copying, here and for the other form, so neither reads
        // past the end of `plain`.
        if (plain.size() != 1 + pixels.size() * 4) return false;
        auto* out = reinterpret_cast<uint8_t*>(pixels.data());
        std::memcpy(out, plain.data() + 1, pixels.size() * 4);
        const size_t row = static_cast<size_t>(width) * 4;
        // Rows go from top to bottom, because each one adds the row above in its restored form.
        for (size_t start = row; start < pixels.size() * 4; start += row) {
            for (size_t i = 0; i < row; i++) out[start + i] += out[start + i - row];
        }
        return true;
    }
    if (plain.size() != 1 + colorCount * 4 + pixels.size()) return false;
    uint32_t colors[256] = {};  // a place beyond the colours reads as nothing
    std::memcpy(colors, plain.data() + 1, colorCount * 4);
    // The list is dyed before the pixels are filled in, which takes at most 255 searches however
    // many pixels there are.
    if (!dyed.colors.empty()) {
        for (size_t i = 0; i < colorCount; i++) colors[i] = dyed.Of(colors[i]);
    }
    const uint8_t* places = plain.data() + 1 + colorCount * 4;
    for (size_t i = 0; i < pixels.size(); i++) pixels[i] = colors[places[i]];
    return true;
}

}  // namespace

bool QuickPicture::Is(std::string_view bytes) {
    return bytes.starts_with(Mark) || bytes.starts_with(DyeMark);
}

// `dyed` holds the new colour of each pixel at the same index and must be at least as long as
// `pixels`.
std::string QuickPicture::PackDyed(const std::vector<uint32_t>& pixels, const std::vector<uint32_t>& dyed,
                                   std::string_view original) {
    std::map<uint32_t, uint32_t> colors;
    // Where a colour occurs again, emplace keeps its first replacement. The map also sorts the
    // pairs, which the search in Dyed::Of depends on.
    for (size_t i = 0; i < pixels.size(); i++) colors.emplace(pixels[i], dyed[i]);
    std::string bytes(DyeMark);
    AppendInt(bytes, colors.size() | original.size() << 16);
    for (const auto& [from, to] : colors) {
        AppendInt(bytes, from);
        AppendInt(bytes, to);
    }
    // The name comes last and has no end mark: its length is in the header, and whatever follows
    // it is the joined picture.
    return bytes.append(original);
}

// With no pairs, the result refers to the original and changes none of its colours, so
// HasOwnColors is false for it.
std::string QuickPicture::PackAgain(std::string_view original) {
    return PackDyed({}, {}, original);
}

bool QuickPicture::HasOwnColors(std::string_view bytes) {
    return !Split(bytes).colors.empty();
}

std::string_view QuickPicture::OriginalOf(std::string_view bytes) {
    return Split(bytes).original;
}

// `original` is here the packed picture itself, not its name.
std::string QuickPicture::Join(std::string_view bytes, std::string_view original) {
    return std::string(bytes).append(original);
}

std::string QuickPicture::Pack(const uint32_t* pixels, int width, int height, float density) {
    const Layout layout{width, height, PieceSize};
    // Density is kept in hundredths above the piece size: 1.5 is 150, and 150 << 16 | 512 gives
    // 9830912. 0 stands for 1.
    const int fineness = density == 1 ? 0 : static_cast<int>(std::lround(density * 100));
    std::string header(Mark);
    for (const int number : {width, height, PieceSize | fineness << 16}) AppendInt(header, number);
    std::string packed;
    for (int row = 0; row < layout.Rows(); row++) {
        for (int column = 0; column < layout.Columns(); column++) {
            const int pieceWidth = layout.PieceWidth(column);
            std::vector<uint32_t> piece;
            piece.reserve(static_cast<size_t>(pieceWidth) * layout.PieceHeight(row));
            for (int y = 0; y < layout.PieceHeight(row); y++) {
                // For column 1, row 1 of a picture 1000 wide, the first line starts at pixel 512 *
                // 1000 + 512 = 512512.
                const uint32_t* line = pixels + static_cast<size_t>(row * PieceSize + y) * width + column * PieceSize;
                piece.insert(piece.end(), line, line + pieceWidth);
            }
            const std::string bytes = PackPiece(piece, pieceWidth);
            // Sizes go to the header while the pieces gather separately, since the whole table
            // comes before the first piece.
            AppendInt(header, bytes.size());
            packed += bytes;
        }
    }
    return header + packed;
}

std::optional<QuickPicture::Layout> QuickPicture::ReadLayout(std::string_view bytes) {
    bytes = Split(bytes).picture;
    if (!bytes.starts_with(Mark) || bytes.size() < HeaderBytes) return std::nullopt;
    Layout layout{ReadInt(bytes, 4), ReadInt(bytes, 8), ReadInt(bytes, 12) & 0xffff};
    if (const int fineness = ReadInt(bytes, 12) >> 16 & 0xffff) layout.density = static_cast<float>(fineness) / 100;
    // The limit keeps width * height at 2^30 or less, which fits an int.
    const auto isSound = [](int side) { return side > 0 && side <= LargestSide; };
    if (!isSound(layout.width) || !isSound(layout.height) || !isSound(layout.pieceSize)) return std::nullopt;
    // Pieces lie one after another, so if the last one ends within the bytes, all earlier ones do
    // too.
    if (!FindPiece(bytes, layout, layout.Columns() * layout.Rows() - 1)) return std::nullopt;
    return layout;
}

// None means a bad picture or a place outside it; an empty list means a piece that is all zeros.
// Callers have to tell the two apart.
std::optional<std::vector<uint32_t>> QuickPicture::UnpackPiece(std::string_view bytes, int column, int row) {
    const auto layout = ReadLayout(bytes);
    const Dyed dyed = Split(bytes);
    bytes = dyed.picture;
    if (!layout || column < 0 || row < 0 || column >= layout->Columns() || row >= layout->Rows()) return std::nullopt;
    const auto place = FindPiece(bytes, *layout, row * layout->Columns() + column);
    if (!place) return std::nullopt;
    if (place->length == 0) return std::vector<uint32_t>();

    const int width = layout->PieceWidth(column);
    const size_t count = static_cast<size_t>(width) * layout->PieceHeight(row);
    // The larger of the two plain forms, so that a false size in the frame cannot ask for more
    // memory. For 512 x 512 pixels it is 1048577; below 340 pixels the form with 255 colours is
    // the larger one.
    const size_t most = 1 + std::max(count * 4, MostColors * 4 + count);
    const unsigned long long size = ZSTD_getFrameContentSize(bytes.data() + place->offset, place->length);
    if (size == 0 || size > most) return std::nullopt;  // both error values are larger than any size
    std::vector<uint8_t> plain(size);
    // An error code or a shorter result also differs from `size`, so one comparison covers both.
    if (ZSTD_decompress(plain.data(), size, bytes.data() + place->offset, place->length) != size) return std::nullopt;
    std::vector<uint32_t> pixels(count);
    if (!UnpackPlain(plain, width, dyed, pixels)) return std::nullopt;
    return pixels;
}

std::optional<std::vector<uint32_t>> QuickPicture::Unpack(std::string_view bytes) {
    const auto layout = ReadLayout(bytes);
    if (!layout) return std::nullopt;
    if (layout->Columns() * layout->Rows() == 1) {
        auto pixels = UnpackPiece(bytes, 0, 0);
        // A piece that is all zeros comes back empty and is filled up with zeros here; any other
        // already has this size.
        if (pixels) pixels->resize(static_cast<size_t>(layout->width) * layout->height);
        return pixels;
    }
    // Starts as zeros, which is why empty pieces can be skipped below. A single unreadable piece
    // makes the whole picture none.
    std::vector<uint32_t> pixels(static_cast<size_t>(layout->width) * layout->height);
    for (int row = 0; row < layout->Rows(); row++) {
        for (int column = 0; column < layout->Columns(); column++) {
            const auto piece = UnpackPiece(bytes, column, row);
            if (!piece) return std::nullopt;
            if (piece->empty()) continue;
            const size_t width = layout->PieceWidth(column);
            for (int y = 0; y < layout->PieceHeight(row); y++) {
                // Places are worked out with the piece size from the header, not the constant used
                // for packing, so pictures with another piece size unpack too.
                std::copy_n(piece->data() + y * width, width,
                            pixels.data() + static_cast<size_t>(row * layout->pieceSize + y) * layout->width +
                                static_cast<size_t>(column) * layout->pieceSize);
            }
        }
    }
    return pixels;
}
