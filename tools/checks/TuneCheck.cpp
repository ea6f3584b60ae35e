/*
 * Parses each music and sound text only for the complaints of the parsers, which become findings
 * under the file's name; the results are thrown away.
 */
#include "tools/checks/TuneCheck.h"

#include "tools/sound/Score.h"
#include "tools/sound/SoundRecipe.h"
#include "tools/world/ContentSource.h"

void TuneCheck::Run(ContentSource& source) {
    const auto complainOf = [&source](const std::string& file) {
        // Keeps its own copy of the file's name.
        return [&source, file](int line, const std::string& reason) { source.Fail(file, line, reason); };
    };
    for (const std::string& file : source.List("music", ".txt")) Score(source.ReadText(file), complainOf(file));
    for (const std::string& file : source.List("sounds", ".txt")) {
        // New for each file, so sounds of different files don't meet.
        SoundRecipe::ByName sounds;
        SoundRecipe::ReadAll(source.ReadText(file), sounds, complainOf(file));
    }
}
