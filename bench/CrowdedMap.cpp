/*
 * Makes a large, crowded map in memory out of the packs' own content and mounts it together with
 * them. The pictures of map 1 are repeated until they cover the new size, the grids are filled
 * with constant numbers, and events found on maps 1 and 5 are repeated as its people. All of it
 * lands in one MemoryArchive, which joins the list of packs given to ServiceResources.
 */
#include "bench/CrowdedMap.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/QuickPicture.h"
#include "game/core/MemoryArchive.h"
#include "game/core/ServiceResources.h"

namespace {

constexpr int32_t GrassRows = 4;
constexpr int32_t FirstGrass = 96;
constexpr int32_t GrassBlock = 4;

// The village's picture again and again, as far as the map reaches.
std::string Spread(const Archive& pack, const std::string& layer) {
    const Blob bytes = pack.Read("maps/1/" + layer + ".png");
    const Json meta = Json::Parse(pack.Read("maps/1/meta.json"), "meta");
    const auto layout = QuickPicture::ReadLayout(bytes.view);
    const auto pixels = QuickPicture::Unpack(bytes.view);
    if (!layout || !pixels) return {};
    // Pixels per tile come first, then the new map's tiles: a picture 640 pixels wide for 20 tiles
    // has 32 a tile, so the result is 1920 wide.
    const int width = layout->width / meta["WIDTH"].Int(1) * CrowdedMap::Width;
    const int height = layout->height / meta["HEIGHT"].Int(1) * CrowdedMap::Height;
    std::vector<uint32_t> spread;
    spread.reserve(static_cast<size_t>(width) * height);
    for (int y = 0; y < height; ++y) {
        // Past the picture's edge, row and column start again at 0.
        const uint32_t* row = pixels->data() + static_cast<size_t>(y % layout->height) * layout->width;
        for (int x = 0; x < width; ++x) spread.push_back(row[x % layout->width]);
    }
    return QuickPicture::Pack(spread.data(), width, height, layout->density);
}

// One number for all tiles but those at the foot of the map.
std::string Grid(int32_t value, int32_t atFoot) {
    JsonWriter text;
    text.BeginObject().Key("DATA").BeginArray();
    // Rows are written from the highest y down, so the four at the foot, y 3 to 0, come last in
    // the array.
    for (int32_t y = CrowdedMap::Height - 1; y >= 0; --y) {
        for (int32_t x = 0; x < CrowdedMap::Width; ++x) text.Value(y < GrassRows ? atFoot : value);
    }
    return text.EndArray().EndObject().Text();
}

// Whoever can be seen and waits to be spoken to.
std::vector<Json> FindPeople(const Archive& pack) {
    std::vector<Json> people;
    for (const char* map : {"1", "5"}) {
        const std::string file = std::string("maps/") + map + "/events.json";
        for (const Json& event : Json::Parse(pack.Read(file), file)) {
            const Json pages = event["PAGES"];
            // One page with another trigger or without a body is enough to leave the event out.
            if (std::all_of(pages.begin(), pages.end(), [](const Json& page) {
                    return page["TRIGGER"].Text() == "ACTION" && !page["BODY"].Text().empty();
                })) {
                people.push_back(event);
            }
        }
    }
    return people;
}

std::string CrowdText(const std::vector<Json>& people) {
    JsonWriter text;
    text.BeginObject();
    for (int32_t i = 0; i < CrowdedMap::People; ++i) {
        text.Key(std::to_string(i + 1)).BeginObject();
        // Ten to a row, five tiles apart. The first stands at 5, 6 and the last, i = 59, at 50,
        // 31: inside the map and above the grass.
        text.Key("X").Value(5 + i % 10 * 5).Key("Y").Value(GrassRows + 2 + i / 10 * 5);
        // Fewer people than 60 are used again from the start. Their old X and Y are left out
        // because the new ones are already written.
        for (const auto& [key, value] : people[static_cast<size_t>(i) % people.size()].Members()) {
            if (key != "X" && key != "Y") text.Key(key).Value(value);
        }
        text.EndObject();
    }
    return text.EndObject().Text();
}

bool MountWithPacks() {
    std::vector<std::shared_ptr<const Archive>> packs;
    for (int i = 1; i <= ServiceResources::CountOfPacks; ++i) {
        packs.push_back(Archive::Open(Files::ContentFolder() / ("resources_" + std::to_string(i) + ".zip")));
        // Leaves before anything is mounted.
        if (packs.back() == nullptr) return false;
    }
    // Refers to the archive itself, not to its slot in the vector, so it stays valid when another
    // pack is pushed.
    const Archive& maps = *packs.front();
    const std::vector<Json> people = FindPeople(maps);
    // CrowdText takes a remainder by the number of people, which mustn't be zero.
    if (people.empty()) return false;
    const std::string folder = "maps/" + std::to_string(CrowdedMap::ID) + "/";
    MemoryArchive::FileMap files;
    for (const char* layer : {"bottom", "top"}) files[folder + layer + ".png"] = Spread(maps, layer);
    files[folder + "rt.png"] = std::string(maps.Read("maps/1/rt.png").view);
    files[folder + "meta.json"] =
        "{\"WIDTH\":" + std::to_string(CrowdedMap::Width) + ",\"HEIGHT\":" + std::to_string(CrowdedMap::Height) + "}";
    files[folder + "collisions.json"] = Grid(-1, -1);
    files[folder + "grasses.json"] = Grid(0, FirstGrass);
    files[folder + "grassblocks.json"] = Grid(0, GrassBlock);
    files[folder + "events.json"] = CrowdText(people);
    packs.push_back(std::make_shared<const MemoryArchive>(std::move(files)));
    ServiceResources::Mount(Archive::Open(Files::ContentFolder() / "base.zip"), packs);
    return true;
}

}  // namespace

bool CrowdedMap::Mount() {
    // The work is done at the first call; later calls get the same answer, a failure included.
    static const bool isMounted = MountWithPacks();
    return isMounted;
}
