#include "Application.h"
#include "Boot.h"
#include "Cache.h"
#include "DeveloperFlags.h"
#include "Libraries.h"

int main(int count, char** words) {
    Options options;
    if (const auto status = options.Read(count, words)) return *status;
    if (!DeveloperFlags::TurnOn(options.flags) || !Boot::ChooseEdition(options)) return 2;
    bool hasBegun = true;
    const int status = Application::Run("Lumoran: Sundermoor", options, [&options, &hasBegun] {
        Libraries::Register();
        hasBegun = Boot::EnterFirstScene(options);
    });
    Cache::Reset();  // no picture may outlive the engine's own tables
    return hasBegun ? status : 1;
}
