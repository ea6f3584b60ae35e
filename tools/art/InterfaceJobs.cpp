/*
 * Turns the interface's SVG files into packed pictures and passes their JSON companions on. For a
 * picture, the colour names are replaced in the text first, then librsvg draws it through cairo,
 * the channels are swapped and the result goes to the job's output. A reason string travels
 * through the steps: drawing goes on only while it is empty, and once it is filled the picture is
 * reported and skipped.
 */
#include "tools/art/InterfaceJobs.h"

#include <cairo.h>
#include <librsvg/rsvg.h>

#include <cmath>

#include "engine/core/QuickPicture.h"
#include "tools/builder/Job.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view Folder = "interface/";
constexpr std::string_view End = ".svg";
constexpr std::string_view Theme = "screens/theme.ui.json";

struct DrawnPicture {
    int width = 0;
    int height = 0;
    std::vector<uint32_t> pixels;
};

// As large as the file says, one of its units to a pixel. Empty, with the reason, when it can't be drawn.
DrawnPicture Draw(const std::string& svg, std::string& reason) {
    GError* error = nullptr;
    RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error);
    if (handle == nullptr) {
        reason = error->message;
        g_error_free(error);
        return {};
    }
    gdouble width = 0;
    gdouble height = 0;
    DrawnPicture picture;
    if (rsvg_handle_get_intrinsic_size_in_pixels(handle, &width, &height)) {
        // A width of 10.2 gives 11 pixels, so the last, partly covered column is kept; the drawing
        // itself is still placed at 10.2.
        picture.width = static_cast<int>(std::ceil(width));
        picture.height = static_cast<int>(std::ceil(height));
        picture.pixels.resize(static_cast<size_t>(picture.width) * picture.height);
        // The surface draws straight into these pixels, which resize has set to 0, that is
        // transparent. They must not move or go away before the surface is destroyed.
        cairo_surface_t* surface =
            cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.pixels.data()),
                                                CAIRO_FORMAT_ARGB32, picture.width, picture.height, picture.width * 4);
        cairo_t* cairo = cairo_create(surface);
        const RsvgRectangle place{0, 0, width, height};
        rsvg_handle_render_document(handle, cairo, &place, nullptr);
        cairo_destroy(cairo);
        cairo_surface_destroy(surface);
    } else {
        reason = "the picture has no width and height";
    }
    g_object_unref(handle);
    return picture;
}

// Pictures name the theme's colours: fill="{rim}".
std::string PutInColors(std::string svg, const Json& colors, std::string& reason) {
    for (size_t at = svg.find('{'); at != svg.npos; at = svg.find('{', at)) {
        // Without a closing brace the last character counts as the end, which keeps the positions
        // inside the text.
        const size_t end = std::min(svg.find('}', at), svg.size() - 1);
        const std::string name = svg.substr(at + 1, end - at - 1);
        if (!colors.Has(name)) {
            reason = "the theme has no colour " + name;
            return "";
        }
        // The search goes on from the same position, so a brace in the inserted colour would be
        // looked up as well.
        svg.replace(at, end + 1 - at, colors[name].Text());
    }
    return svg;
}

// Blue lies lowest where it was drawn, red in the packs.
void SwapRedAndBlue(std::vector<uint32_t>& pixels) {
    for (uint32_t& pixel : pixels) {
        // Alpha and green stay in place: 0xff112233 becomes 0xff332211.
        pixel = (pixel & 0xff00ff00) | (pixel >> 16 & 0xff) | (pixel & 0xff) << 16;
    }
}

void DrawAll(ContentSource& source) {
    const Json colors = source.ReadJson(Theme)["colors"];
    for (const std::string& name : source.List(Folder, End)) {
        std::string reason;
        const std::string svg = PutInColors(source.ReadText(name), colors, reason);
        DrawnPicture picture = reason.empty() ? Draw(svg, reason) : DrawnPicture();
        if (!reason.empty()) {
            source.Fail(name, 0, reason);
            continue;
        }
        SwapRedAndBlue(picture.pixels);
        // interface/heart.svg loses 10 characters in front and 4 behind, and becomes ui/heart.png.
        const std::string id = name.substr(Folder.size(), name.size() - Folder.size() - End.size());
        source.Output().Add("ui/" + id + ".png",
                            QuickPicture::Pack(picture.pixels.data(), picture.width, picture.height));
    }
    // What the pixels don't tell: borders that stay as they are, and pivots.
    constexpr std::string_view SideEnd = ".sprite.json";
    for (const std::string& name : source.List(Folder, SideEnd)) {
        const std::string id = name.substr(Folder.size(), name.size() - Folder.size() - SideEnd.size());
        // Parsed and written anew, not copied byte for byte.
        source.Output().Add("ui/" + id + ".sprite", source.ReadJson(name).Write());
    }
    // Jointed bodies whose parts are cut from one of these pictures.
    constexpr std::string_view BodyEnd = "-body.json";
    for (const std::string& name : source.List(Folder, BodyEnd)) {
        const std::string id = name.substr(Folder.size(), name.size() - Folder.size() - BodyEnd.size());
        source.Output().Add("ui/" + id + "-body.asset", source.ReadJson(name).Write());
    }
}

}  // namespace

void AddInterfaceJobs(JobList& jobs) {
    // The theme is named as a source besides the folder because its colours end up in the pixels.
    jobs.Add(
        {.name = "interface", .sources = {"interface", Theme}, .make = [content = jobs.Content()](JobOutput& output) {
             ContentSource source(content, output);
             DrawAll(source);
         }});
}
