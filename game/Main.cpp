#include "Application.h"
#include "Controls.h"
#include "EngineClasses.h"
#include "Gallery.h"
#include "Input.h"
#include "World.h"

int main(int count, char** words) {
    Options options;
    if (const auto status = options.Read(count, words)) return *status;
    return Application::Run("Lumoran: Sundermoor", options, [&options] {
        RegisterEngineClasses();
        Gallery::Register();
        Input::SetBindings(Controls());
        World::SetSceneBuilder([](std::string_view name) { return name == "gallery" && Gallery::Build(); });
        World::Load(options.show.empty() ? "gallery" : options.show);
    });
}
