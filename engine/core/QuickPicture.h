#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The form in which the packs keep pictures: it unpacks several times faster than PNG. Pixels are four bytes (red
// lowest), multiplied by alpha, rows from top to bottom. A picture is a grid of square pieces that unpack on their own,
// so a large one can be unpacked by several threads and shown piece by piece; empty pieces take no room.
//
//   "LPIC", width, height (32-bit, little-endian), piece size, pixels on 100 units of a canvas (16-bit, 0 for 100),
//   then for each piece, row by row, the length of its packed bytes (0: empty), then the packed bytes themselves
//   (zstd). A piece unpacks to a first byte n. When it is 0, all pixels follow, each less the one above it, byte by
//   byte. Else n colours follow, then one byte a pixel.
//
// A picture that differs from another one in its colours alone is kept as these and the other one's name: "LDYE", how
// many colours, how long the name is (16-bit each), for each colour the other one's and its own, the name. Whoever
// reads it from a pack gets the other picture's bytes joined to it (see Join), and unpacks it like any other.
namespace QuickPicture {

struct Layout {
    int width = 0;
    int height = 0;
    int pieceSize = 0;
    float density = 1;  // pixels a unit: above 1 for what is drawn finer than it is shown, so that it stays sharp
    int Columns() const { return (width + pieceSize - 1) / pieceSize; }
    int Rows() const { return (height + pieceSize - 1) / pieceSize; }
    int PieceWidth(int column) const { return std::min(pieceSize, width - column * pieceSize); }
    int PieceHeight(int row) const { return std::min(pieceSize, height - row * pieceSize); }
};

// Whether the bytes begin like such a picture.
bool Is(std::string_view bytes);

std::string Pack(const uint32_t* pixels, int width, int height, float density = 1);

// `dyed` has one colour wherever `pixels` has one. `original` names the file of these in the same pack.
std::string PackDyed(const std::vector<uint32_t>& pixels, const std::vector<uint32_t>& dyed, std::string_view original);
// The same picture under one more name, such as a frame that is shown longer than others.
std::string PackAgain(std::string_view original);
// Which file the picture needs; none for one that stands alone.
std::string_view OriginalOf(std::string_view bytes);
// Whether it differs from its original at all.
bool HasOwnColors(std::string_view bytes);
std::string Join(std::string_view bytes, std::string_view original);

// None when the bytes are damaged: sizes are checked before anyone takes memory for them.
std::optional<Layout> ReadLayout(std::string_view bytes);

// One piece, its rows packed closely. An empty vector for an empty piece; none for a damaged one. From any thread.
std::optional<std::vector<uint32_t>> UnpackPiece(std::string_view bytes, int column, int row);

// The whole picture.
std::optional<std::vector<uint32_t>> Unpack(std::string_view bytes);

}  // namespace QuickPicture
