/*
 * Renders SVG text with librsvg onto a cairo surface that writes straight into the picture's own
 * vector, then reorders the colour bytes in place. Text that can't be parsed, or a drawing without
 * a size in pixels, gives an empty picture and a reason.
 */
#include "SvgPicture.h"

#include <cairo.h>
#include <librsvg/rsvg.h>

#include <cmath>

namespace {

// Blue lies lowest where it was drawn.
void SwapRedAndBlue(std::vector<uint32_t>& pixels) {
    for (uint32_t& pixel : pixels) {
        // Alpha and green stay where they are: 0xff112233 becomes 0xff332211.
        pixel = (pixel & 0xff00ff00) | (pixel >> 16 & 0xff) | (pixel & 0xff) << 16;
    }
}

}  // namespace

SvgPicture SvgPicture::Draw(const std::string& svg, std::string& reason) {
    GError* error = nullptr;
    RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error);
    if (handle == nullptr) {
        reason = error->message;
        g_error_free(error);
        return {};
    }
    gdouble width = 0;
    gdouble height = 0;
    SvgPicture picture;
    if (rsvg_handle_get_intrinsic_size_in_pixels(handle, &width, &height)) {
        // Rounded up so that a partly covered last column isn't cut off: 10.2 gives 11.
        picture.width = static_cast<int>(std::ceil(width));
        picture.height = static_cast<int>(std::ceil(height));
        picture.pixels.resize(static_cast<size_t>(picture.width) * picture.height);
        // The surface borrows the vector's memory, so the vector must keep its size until the
        // surface is destroyed.
        cairo_surface_t* surface =
            cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.pixels.data()),
                                                CAIRO_FORMAT_ARGB32, picture.width, picture.height, picture.width * 4);
        cairo_t* cairo = cairo_create(surface);
        const RsvgRectangle place{0, 0, width, height};
        rsvg_handle_render_document(handle, cairo, &place, nullptr);
        cairo_destroy(cairo);
        cairo_surface_destroy(surface);
        SwapRedAndBlue(picture.pixels);
    } else {
        reason = "the picture has no width and height";
    }
    g_object_unref(handle);
    return picture;
}
