/*
 * Puts together the grounds, things and life that a map is painted with. Read takes the common
 * tables, dyes grounds and things, lays the additions of the lands over them in EditableTables and
 * builds the books from the result. The lands have to be read first, since the dye and the grass
 * come from them, and signs are given last, when all things are known. Details then hands out the
 * small pictures in the same dye, and Fingerprint strings together what a map uses, so that two
 * states can be compared.
 */
#include "tools/places/Scenery.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>
#include <vector>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "tools/places/MapSource.h"
#include "tools/places/Recolor.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view Lands = "places/lands";

// The members of an object, open to change.
class EditableTable {
  public:
    // Keeps the members in their order, since Replace holds a row's position and Insert depends on
    // it.
    explicit EditableTable(const Json& object) {
        for (const auto& [name, value] : object.Members()) rows_.push_back({std::string(name), value});
    }

    Json Find(std::string_view name) {
        const auto row = Place(name);
        return row == rows_.end() ? Json() : row->value;
    }
    // In the place of `old`, or at the end without such a one.
    void Replace(std::string_view old, std::string_view name, const Json& value) {
        // The row keeps its position even when it gets another name.
        const auto row = Place(old);
        (row == rows_.end() ? rows_.emplace_back() : *row) = Row{std::string(name), value};
    }
    void Insert(std::string_view before, std::string_view name, const Json& value) {
        // If there is no `before`, Place gives the end and the row is appended.
        rows_.insert(Place(before), {std::string(name), value});
    }
    Json Finish() const {
        JsonWriter out;
        out.BeginObject();
        for (const Row& row : rows_) out.Key(row.name).Value(row.value);
        return Json::Parse(out.EndObject().Text(), "content/places");
    }

  private:
    struct Row {
        std::string name;
        Json value;
    };
    std::vector<Row>::iterator Place(std::string_view name) { return std::ranges::find(rows_, name, &Row::name); }

    std::vector<Row> rows_;
};

// Works on the written text, so colours at any depth are changed.
Json Dyed(const Json& value, std::string_view changes) {
    return changes.empty() ? value : Json::Parse(Recolor::Apply(value.Write(), changes), "content/places");
}

// What `own` doesn't say is as in `model`, in the colours that `own` asks for. Signs are not handed down.
Json Derive(const Json& own, const Json& model) {
    // The model is dyed before the own members are laid over it, so colours that `own` names
    // itself stay as they are.
    EditableTable table(Dyed(model, own["dye"].Text()));
    // Has to come before the loop, which may set a sign of its own again.
    if (model.Has("sign")) table.Replace("sign", "sign", Json());
    // A member is replaced as a whole; lists and objects within it are not merged.
    for (const auto& [key, value] : own.Members()) table.Replace(key, key, value);
    return table.Finish();
}

void AddGrounds(EditableTable& grounds, const Json& land) {
    for (const auto& [name, own] : land["grounds"].Members()) {
        // Without "instead" a ground takes the place of its namesake, and without "like" it is
        // derived from the one that it replaces. A "moss" with "instead": "grass" starts from
        // "grass" and then stands in its row.
        const std::string old = own["instead"].String(name);
        const Json ground = Derive(own, grounds.Find(own["like"].String(old)));
        // With "under" no row is replaced: the ground comes just before the named one.
        if (own.Has("under"))
            grounds.Insert(own["under"].Text(), name, ground);
        else
            grounds.Replace(old, name, ground);
    }
}

void AddByName(EditableTable& all, const Json& common, const Json& own, const char* modelKey) {
    for (const auto& [name, text] : own.Members()) {
        const std::string_view model = text[modelKey].Text();
        // A model is sought in the common table first, which is undyed, so what a land describes
        // itself doesn't get the general dye. Otherwise it has to be in `all` already, so it must
        // come earlier than what is derived from it.
        all.Replace(name, name,
                    model.empty() ? text : Derive(text, common.Has(model) ? common[model] : all.Find(model)));
    }
}

}  // namespace

Scenery::Scenery(ContentSource& source, float density) {
    Read(source, nullptr, density);
}

Scenery::Scenery(ContentSource& source, const MapSource& map, float density) {
    Read(source, &map, density);
}

void Scenery::Read(ContentSource& source, const MapSource* map, float density) {
    std::vector<Json> lands;
    for (const std::string& name : Text::Split(map ? map->Setting("land") : "", ' ')) {
        if (name.empty()) continue;
        lands.push_back(source.ReadJson(fmt::format("{}/{}.json", Lands, name)));
        // Of several lands the last one that names a dye or a grass decides; the others leave the
        // value as it was.
        dye_ = lands.back()["dye"].String(dye_);
        grass_ = lands.back()["grass"].Int(grass_);
    }
    const Json commonThings = source.ReadJson("places/things.json"), commonLife = source.ReadJson("places/life.json");
    EditableTable grounds(Dyed(source.ReadJson("places/grounds.json"), dye_)), things(Dyed(commonThings, dye_));
    EditableTable life(commonLife);
    // Goes through all lands, not just those of the map, so that their things can be had by name
    // everywhere.
    for (const std::string& file : source.List(Lands, ".json"))
        AddByName(things, commonThings, source.ReadJson(file)["things"], "like");
    std::map<char, std::string> signs;
    for (const Json& land : lands) {
        AddGrounds(grounds, land);
        AddByName(life, commonLife, land["life"], "as");
        // Only the first character of the key counts, and later lands take over the signs of
        // earlier ones.
        for (const auto& [sign, thing] : land["signs"].Members()) signs[sign[0]] = thing.Text();
    }
    // The map's own setting goes before that of its lands.
    if (map) grass_ = Numbers::IntOr(map->Setting("grass"), grass_);
    const Json grass = source.ReadJson("places/grasses.json")[std::to_string(grass_)];
    const auto withGrass = [&](const EditableTable& table) {
        // The tufts are put in before the colour, so a "{grass}" within them is filled in as well.
        const std::string tufts = Text::Replace(table.Finish().Write(), "{tuft}", grass["tufts"].String());
        return Json::Parse(Text::Replace(tufts, "{grass}", grass["color"].String()), "content/places");
    };
    grounds_ = GroundBook(withGrass(grounds));
    things_ = ThingBook(things.Finish(), density);
    life_ = withGrass(life);
    if (!map) return;
    // The map's signs are entered last and so win over those of the lands.
    for (const auto& [sign, thing] : map->Signs()) signs[sign] = thing;
    for (const auto& [sign, thing] : signs) {
        if (!things_.GiveSign(thing, sign)) source.Fail(map->File(), 0, fmt::format("there is no thing \"{}\"", thing));
    }
}

MapPainter::DetailText Scenery::Details(ContentSource& source) const {
    // Holds a reference to `source`, which has to outlive the function, but its own copy of the
    // dye, so the Scenery itself may be gone by then.
    return [&source, dye = dye_](const std::string& name) {
        const size_t colon = name.find(':');
        const std::string text = source.ReadText(fmt::format("places/details/{}.svg", name.substr(0, colon)));
        // "tuft-1:c9b45a" reads tuft-1.svg and changes its first colour to c9b45a; the general dye
        // is left out then.
        return colon == name.npos ? Recolor::Apply(text, dye)
                                  : Recolor::Apply(text, Recolor::FirstColor(text), name.substr(colon + 1));
    };
}

std::string Scenery::Fingerprint(ContentSource& source, const MapSource& map) const {
    std::string print;
    std::set<std::string, std::less<>> used, pictures;
    for (const auto& ground : grounds_.All()) {
        // The base ground counts even if the map uses none of its signs.
        if (&ground != &grounds_.Base(map) && !map.Uses(ground.signs)) continue;
        print += ground.name + ground.text.Write();
        used.insert(ground.name);
        if (!ground.pattern.empty()) pictures.insert(ground.pattern);
        for (const auto& detail : ground.details) pictures.insert(detail.pictures.begin(), detail.pictures.end());
    }
    for (const auto& [thing, x, y] : map.Standing(grounds_, things_)) {
        print += thing->name;
        // Each standing thing adds its name, but its description goes in only the first time.
        if (used.insert(thing->name).second) print += thing->text.Write();
    }
    for (const auto& [name, kind] : life_.Members()) {
        // A kind of life counts if a ground or thing that it refers to is in use, so `used` has to
        // be complete by now.
        bool isHere = used.contains(kind["over"].Text()) || used.contains(kind["instead"].Text());
        for (const auto& [thing, places] : kind["by"].Members()) isHere = isHere || used.contains(thing);
        if (!isHere) continue;
        print += std::string(name) + kind.Write();
        if (const auto* thing = things_.Find(kind["thing"].Text())) print += thing->text.Write();
        for (const Json& picture : kind["pictures"]) pictures.insert(picture.String());
    }
    const auto details = Details(source);
    // The set gives each picture once and in a fixed order. They come in as dyed, so a changed
    // file and a changed dye both show.
    for (const std::string& picture : pictures) print += details(picture);
    return print;
}
