/*
 * Reads JSON arrays into vectors and times named stretches of work. The two list readers stop at
 * the first null element, and the array reader builds on one of them. The stopwatches live in one
 * map by id, which both stopwatch functions share.
 */
#include "game/core/Utilities.h"

#include <map>

#include "engine/core/Log.h"
#include "engine/core/Stopwatch.h"

namespace {

std::map<std::string, Stopwatch> stopwatches;

}  // namespace

std::vector<int32_t> Utilities::JsonArrayToIntArray(const Json& array) {
    std::vector<int32_t> numbers = JsonArrayToIntList(array);
    // Pads with zeros what the list left out: [4, null, 7] gives the list {4} and here {4, 0, 0}.
    numbers.resize(array.Size());
    return numbers;
}

std::vector<int32_t> Utilities::JsonArrayToIntList(const Json& array) {
    std::vector<int32_t> numbers;
    for (const Json& element : array) {
        if (element.IsNull()) break;
        numbers.push_back(element.Int());
    }
    return numbers;
}

std::vector<std::string> Utilities::JsonArrayToStringList(const Json& array) {
    std::vector<std::string> texts;
    for (const Json& element : array) {
        if (element.IsNull()) break;
        texts.push_back(element.String());
    }
    return texts;
}

void Utilities::StartStopwatch(const std::string& id) {
    stopwatches[id].Restart();
}

void Utilities::EndStopwatch(const std::string& id) {
    const auto found = stopwatches.find(id);
    if (found == stopwatches.end()) return;
    Log::Info("Measurement [{}] result: {}ms.", id, found->second.Milliseconds());
    stopwatches.erase(found);
}
