/*
 * Reads a vector picture with librsvg and draws it through cairo, either into a given box or
 * standing on a point. Loading, styling and measuring must all succeed; otherwise the handle is
 * dropped, and every later drawing returns at once.
 */
#include "tools/places/SvgPicture.h"

#include <librsvg/rsvg.h>

#include "engine/core/Log.h"
#include "tools/places/Paper.h"

SvgPicture::SvgPicture(std::string_view text, std::string_view source, std::string_view style) {
    GError* fault = nullptr;
    const auto* bytes = reinterpret_cast<const guint8*>(text.data());
    // The deleter tests for null because a shared_ptr with a deleter of its own calls it even for
    // a null pointer.
    handle_ = {rsvg_handle_new_from_data(bytes, text.size(), &fault), [](RsvgHandle* handle) {
                   if (handle) g_object_unref(handle);
               }};
    if (handle_ && !style.empty()) {
        rsvg_handle_set_stylesheet(handle_.get(), reinterpret_cast<const guint8*>(style.data()), style.size(), &fault);
    }
    gdouble width = 0, height = 0;
    if (handle_ && !fault && rsvg_handle_get_intrinsic_size_in_pixels(handle_.get(), &width, &height)) {
        size_ = {static_cast<float>(width), static_cast<float>(height)};
        return;
    }
    Log::Error("[Art] {} can't be drawn: {}", source, fault ? fault->message : "it has no size");
    if (fault) g_error_free(fault);
    handle_.reset();
}

void SvgPicture::Stand(Paper& paper, Vec2 foot, float scale, bool isMirrored) const {
    if (!handle_) return;
    const Vec2 size = size_ * scale;
    cairo_save(paper.Pen());
    cairo_translate(paper.Pen(), foot.x, foot.y);
    // Mirroring comes after the move to the foot, so the picture turns over about the upright line
    // through it. The box reaches equally far to both sides and thus stays in place.
    if (isMirrored) cairo_scale(paper.Pen(), -1, 1);
    Draw(paper, {-size.x / 2, -size.y}, size);
    cairo_restore(paper.Pen());
}

void SvgPicture::Draw(Paper& paper, Vec2 corner, Vec2 size) const {
    if (!handle_) return;
    const RsvgRectangle box{corner.x, corner.y, size.x, size.y};
    GError* fault = nullptr;
    if (!rsvg_handle_render_document(handle_.get(), paper.Pen(), &box, &fault) && fault) {
        Log::Error("[Art] a picture can't be drawn: {}", fault->message);
        g_error_free(fault);
    }
}
