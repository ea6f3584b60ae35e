/*
 * Loads all that belongs to one map in a single constructor, and leads faults found in the parsed
 * events back to the script line they came from.
 */
#include "tools/places/CheckedMap.h"

#include <fmt/format.h>

#include <utility>

#include "tools/world/ContentSource.h"

// Members are set up in the order the header declares them, and later ones read earlier ones:
// `scenery` needs `source`, `tables` needs both, `events` needs `script` and `eventsFile`. Keep
// that order there.
CheckedMap::CheckedMap(ContentSource& findings, ContentSource& content, int number, const std::string& file,
                       const std::vector<Language>& languages)
    : findings(findings),
      number(number),
      eventsFile(fmt::format("maps/{}/events.txt", number)),
      source(findings, file),
      scenery(content, source, 1),
      tables(source, scenery.Grounds(), scenery.Things()),
      script(findings, eventsFile, languages),
      events(Json::Parse(script.Events(), "content/" + eventsFile)) {}

void CheckedMap::Fail(const Json& part, std::string text) const {
    const ScriptLine::Place place = script.OriginOf(part);
    findings.Fail(place.file, place.line, std::move(text));
}
