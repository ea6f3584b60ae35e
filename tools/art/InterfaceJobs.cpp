#include "InterfaceJobs.h"

#include "ContentSource.h"
#include "Job.h"
#include "QuickPicture.h"
#include "SvgPicture.h"

namespace {

constexpr std::string_view Folder = "interface/";
constexpr std::string_view End = ".svg";
constexpr std::string_view Theme = "screens/theme.ui.json";

// Pictures name the theme's colours: fill="{rim}".
std::string PutInColors(std::string svg, const Json& colors, std::string& reason) {
    for (size_t at = svg.find('{'); at != svg.npos; at = svg.find('{', at)) {
        const size_t end = std::min(svg.find('}', at), svg.size() - 1);
        const std::string name = svg.substr(at + 1, end - at - 1);
        if (!colors.Has(name)) {
            reason = "the theme has no colour " + name;
            return "";
        }
        svg.replace(at, end + 1 - at, colors[name].Text());
    }
    return svg;
}

void DrawAll(ContentSource& source) {
    const Json colors = source.ReadJson(Theme)["colors"];
    for (const std::string& name : source.List(Folder, End)) {
        std::string reason;
        const std::string svg = PutInColors(source.ReadText(name), colors, reason);
        const SvgPicture picture = reason.empty() ? SvgPicture::Draw(svg, reason) : SvgPicture();
        if (!reason.empty()) {
            source.Fail(name, 0, reason);
            continue;
        }
        const std::string id = name.substr(Folder.size(), name.size() - Folder.size() - End.size());
        source.Output().Add("ui/" + id + ".png",
                            QuickPicture::Pack(picture.pixels.data(), picture.width, picture.height));
    }
    // What the pixels don't tell: borders that stay as they are, and pivots.
    constexpr std::string_view SideEnd = ".sprite.json";
    for (const std::string& name : source.List(Folder, SideEnd)) {
        const std::string id = name.substr(Folder.size(), name.size() - Folder.size() - SideEnd.size());
        source.Output().Add("ui/" + id + ".sprite", source.ReadJson(name).Write());
    }
}

}  // namespace

void AddInterfaceJobs(JobList& jobs) {
    jobs.Add(
        {.name = "interface", .sources = {"interface", Theme}, .make = [content = jobs.Content()](JobOutput& output) {
             ContentSource source(content, output);
             DrawAll(source);
         }});
}
