/*
 * Opens one font of a file in both FreeType and HarfBuzz and keeps the two handles together with
 * the bytes they read. Open() returns a face only after both libraries have accepted it; on the
 * way out of a failure the destructor releases whatever was opened so far. A mutex guards
 * FreeType's opening and closing, and an atomic counter gives out the ids.
 */
#include "engine/text/FontFace.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>

#include <atomic>
#include <mutex>

#include FT_FREETYPE_H

namespace {

// FreeType wants opening and closing to take turns; a face itself is used by one thread at a time.
std::mutex openingMutex;
std::atomic<uint32_t> lastId{0};

FT_Library Library() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

// HarfBuzz doesn't copy the bytes, so it gets a Blob of its own, deleted when the last reference
// to the hb_blob_t goes.
hb_blob_t* Share(const Blob& file) {
    const auto release = [](void* kept) { delete static_cast<Blob*>(kept); };
    return hb_blob_create(file.view.data(), static_cast<unsigned>(file.Size()), HB_MEMORY_MODE_READONLY, new Blob(file),
                          release);
}

}  // namespace

std::shared_ptr<const FontFace> FontFace::Open(Blob file, int number, std::string& fault) {
    // One GiB still fits the narrower size types that both libraries take.
    constexpr size_t MaxSize = size_t{1} << 30;
    // A negative number must be stopped here, because FreeType takes it as a request to probe the
    // file and not as a font.
    if (!file || file.Size() == 0 || file.Size() > MaxSize || number < 0) {
        fault = "there is no such font file";
        return nullptr;
    }
    std::shared_ptr<FontFace> face(new FontFace());
    face->file_ = file;
    {
        std::lock_guard lock(openingMutex);
        const auto* bytes = reinterpret_cast<const FT_Byte*>(file.view.data());
        if (FT_New_Memory_Face(Library(), bytes, static_cast<FT_Long>(file.Size()), number, &face->drawing_) != 0) {
            // Tells the destructor that there is nothing for FreeType to close.
            face->drawing_ = nullptr;
            fault = "this is no font, or it is damaged";
            return nullptr;
        }
    }

    hb_blob_t* blob = Share(file);
    hb_face_t* tables = hb_face_create(blob, static_cast<unsigned>(number));
    face->shaping_ = hb_font_create(tables);
    const unsigned glyphs = hb_face_get_glyph_count(tables);
    const unsigned unitsPerEm = hb_face_get_upem(tables);
    // The font holds on to the tables and they to the blob, so our own references can go.
    hb_face_destroy(tables);
    hb_blob_destroy(blob);
    if (!FT_IS_SCALABLE(face->drawing_) || glyphs == 0 || unitsPerEm == 0) {
        fault = "it has no outlines";
        return nullptr;
    }

    hb_font_extents_t extents{};
    hb_font_get_h_extents(face->shaping_, &extents);
    face->unitsPerEm_ = static_cast<float>(unitsPerEm);
    const float ascent = static_cast<float>(extents.ascender) / face->unitsPerEm_;
    const float descent = -static_cast<float>(extents.descender) / face->unitsPerEm_;
    // With 1000 units per em, an ascender of 1069 and a descender of -293 give 1.069 and 0.293. If
    // either is out of range, both defaults stay.
    const bool plausible = ascent > 0.2f && ascent < 3 && descent >= 0 && descent < 2;
    if (plausible) face->ascent_ = ascent, face->descent_ = descent;
    hb_font_make_immutable(face->shaping_);
    face->id_ = ++lastId;
    return face;
}

// The body runs before file_ is destroyed, so FreeType's bytes outlast its face.
FontFace::~FontFace() {
    hb_font_destroy(shaping_);
    if (drawing_ == nullptr) return;
    std::lock_guard lock(openingMutex);
    FT_Done_Face(drawing_);
}

bool FontFace::IsBold() const {
    return (drawing_->style_flags & FT_STYLE_FLAG_BOLD) != 0;
}

uint32_t FontFace::GlyphOf(char32_t letter) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(shaping_, letter, &glyph) ? glyph : 0;
}
