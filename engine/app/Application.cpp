/*
 * Takes the program from its options through set-up, frames and clean-up to an exit status. All
 * functions share one ProgramState, which Run fills before anything reads it. A scripted run has a
 * fixed seed, frames of fixed length and no player's devices, while a player's run follows the
 * real clock. A tour can turn the first into the second midway, so the loop asks anew in each
 * frame which of them it is. Pictures are only queued by TakePicture and are written once the
 * frame has been drawn.
 */
#include "engine/app/Application.h"

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <optional>

#include "engine/app/CrashReport.h"
#include "engine/app/FrameLoop.h"
#include "engine/app/FramePacer.h"
#include "engine/app/ScreenCopies.h"
#include "engine/app/Tour.h"
#include "engine/audio/AudioDevice.h"
#include "engine/core/Background.h"
#include "engine/core/FileClaim.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/ScratchFolder.h"
#include "engine/core/Settings.h"
#include "engine/core/StandardStreams.h"
#include "engine/core/Stopwatch.h"
#include "engine/core/Time.h"
#include "engine/graphics/Detail.h"
#include "engine/graphics/PixelGrid.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Window.h"
#include "engine/input/Controllers.h"
#include "engine/input/Input.h"
#include "engine/net/HttpRequest.h"
#include "engine/scene/Renderer.h"
#include "engine/scene/World.h"
#include "engine/text/TextPictures.h"

#ifdef HAS_SANITIZERS
#include <sanitizer/lsan_interface.h>
#endif

namespace {

namespace fs = std::filesystem;

struct ProgramState {
    Options options;
    std::string title;
    std::vector<std::string> pictures;      // to be taken at this frame's end
    std::optional<ScratchFolder> ownSaves;  // of a scripted run, which leaves the player's alone
    bool hurried = false;
    bool isHandedOver = false;  // a tour has ended, and the player goes on
};

ProgramState& Get() {
    static ProgramState programState;
    return programState;
}

// A full disk and a reader that went away are ordinary failures of a write, not the program's end.
void IgnoreSignals() {
    // Ignored, these signals no longer end the process: the write fails with EFBIG or EPIPE
    // instead, which its caller can handle.
    std::signal(SIGXFSZ, SIG_IGN);
    std::signal(SIGPIPE, SIG_IGN);
}

bool SetUpSaves() {
    ProgramState& programState = Get();
    // A folder named in the options wins, even in a scripted run. Without one, a scripted run gets
    // a scratch folder, and a player's run keeps the default, which may be empty and then stops
    // the start.
    if (!programState.options.saves.empty()) {
        Files::SetPersistentFolder(programState.options.saves);
    } else if (programState.options.IsScripted()) {
        // The scratch folder is kept in ProgramState because it has to outlast this function;
        // CleanUp gives it up.
        Files::SetPersistentFolder(programState.ownSaves.emplace().Path());
    }
    if (!Files::PersistentFolder().empty()) return true;
    Log::Error("[App] There is no place to save in: set HOME, or name a folder with --saves");
    return false;
}

// Whether the frames wait for all work that they have asked for, however busy the machine is.
void SetScripted(bool scripted) {
    Background::SetScripted(scripted);
    Texture::SetAwaited(scripted);
    HttpRequest::SetScripted(scripted);
    Stopwatch::areStopped = scripted;
    Input::IgnoreDevices(scripted);
}

// Nothing of the machine or of the player's devices reaches a scripted run.
void SetUpScriptedRun() {
    const Options& options = Get().options;
    // Without a seed in the options it is 1, so two runs of the same script draw the same numbers.
    Random::SeedAll(static_cast<uint64_t>(options.seed.value_or(1)));
    SetScripted(true);
    AudioDevice::UseMemory();
    Screen::Pretend({options.language.empty() ? "en" : options.language, "loopback-device-1", "Linux", 8192, false});
}

void SetUpScreen() {
    const Options& options = Get().options;
    if (options.width > 0) Screen::RequestSize(options.width, options.height);
    Screen::SetInsets(options.safeArea);
}

bool SetUp() {
    const Options& options = Get().options;
    // Comes before anything opens a file: one opened while descriptor 0, 1 or 2 is closed would
    // get that number, and printed text would end up in it.
    StandardStreams::ReplaceClosed();
    IgnoreSignals();
    CrashReport::Install();
    if (!SetUpSaves()) return false;
    Files::RemoveLeftovers(Files::PersistentFolder());
    SetUpScreen();
    if (options.IsScripted()) {
        SetUpScriptedRun();
    } else {
        if (!options.verbose) Log::SetPrintedLevel(Log::Level::Error);
        if (options.seed) Random::SeedAll(static_cast<uint64_t>(*options.seed));
        Screen::Pretend({options.language, "", "", 0, true});
    }
    if (!options.sound.empty()) AudioDevice::Record(options.sound);
    AudioDevice::Prepare();
    RegisterTourSteps();
    if (options.tour.empty()) return true;
    ScreenCopies::Begin(options.tour, options.acceptScreens);
    return Tour::Read(options.tour);
}

// Can be called again at no cost once the renderer runs. Run calls it at the start unless drawing
// is off; then WritePictures calls it for the first picture, so a run without pictures opens no
// window at all.
bool StartDrawing() {
    if (Renderer::IsStarted()) return true;
    const auto size = Get().options.width > 0 ? Window::Size::Exact : Window::Size::FitsDisplay;
    const std::string obstacle = Window::Open(Get().title, size);
    if (!obstacle.empty()) Application::TellProblem(obstacle);
    return obstacle.empty() && Renderer::Start();
}

void WritePictures() {
    ProgramState& programState = Get();
    if (programState.pictures.empty()) return;
    std::error_code error;
    // The error is not looked at here: if the folder is missing, opening each file below fails and
    // is logged with its path.
    fs::create_directories(programState.options.pictures, error);
    // Captured once, so all names queued in the same frame get the same picture.
    const Bitmap picture = StartDrawing() ? Renderer::Capture() : Bitmap();
    for (const std::string& name : programState.pictures) {
        const fs::path path = fs::path(programState.options.pictures) / (name + ".png");
        std::ofstream file(path, std::ios::binary);
        // Flushed inside the condition, since an error that appears only when the stream closes
        // would go unnoticed.
        if (!(file << picture.ToPng()).flush()) Log::Error("[App] {} can't be written", path.string());
    }
    programState.pictures.clear();
}

// Whether the screen has something new to show. Without a display nobody sees more than the pictures that are taken.
bool Draw() {
    return !Get().options.noDraw && Window::HasDisplay() && !Window::IsMinimized() && Renderer::DrawFrame();
}

// What a tour has prepared goes on in the player's hands, where there is one.
void EndTour() {
    if (Get().options.fast || !Window::HasDisplay()) return Screen::Quit();
    Tour::Reset();
    // From here on RunFrames uses measured time, and Run no longer finishes the comparison of
    // screens.
    Get().isHandedOver = true;
    SetScripted(false);
    AudioDevice::LeaveMemory();
    Controllers::Start();
}

void RunFrames() {
    const Options& options = Get().options;
    // A player's run is paced even without a display, or it would take up a whole processor. A
    // scripted run without one goes as fast as it can.
    const bool isPaced = !options.fast && (Window::HasDisplay() || !options.IsScripted());
    FramePacer pacer;
    double seconds = 1.0 / Time::TargetRate();
    while (!Screen::IsQuitting() && Tour::Failure().empty()) {
        if (FileClaim::WasCalled()) Window::ComeToFront();
        FrameLoop::RunFrame(seconds);
        const bool isNew = Draw();
        WritePictures();
        // The wait stands between drawing and presenting, so a finished picture is shown at its
        // turn and the time spent drawing it comes out of the wait.
        if (isPaced && !Get().hurried) pacer.WaitForTurn(isNew);
        if (isNew) Window::Present();
        const double real = pacer.EndFrame();
        // Worked out in every frame, because EndTour may have handed the game over in the last
        // one.
        const bool isScripted = options.IsScripted() && !Get().isHandedOver;
        if (isNew && !isScripted) Detail::OfWorld().FrameTook(real, pacer.Wanted());
        // A scripted frame counts as one over the target rate however long it took: at a rate of
        // 60, one that needed 0.2 s still moves the game by 1/60 s. For a player, the measured
        // time becomes the length of the next frame.
        seconds = isScripted ? 1.0 / Time::TargetRate() : real;
        if (Time::Frame() == 1 && !options.IsScripted()) Controllers::Start();
        // A failed tour is never handed over; its failure ends the loop instead.
        if (Tour::HasEnded() && Tour::Failure().empty()) EndTour();
    }
}

int Result(const std::string& failure) {
    if (failure.empty()) return 0;
    std::fprintf(stderr, "%s\n", failure.c_str());
    return 1;
}

void CleanUp() {
    World::Clear();
    TextPictures::Set({});
    Routines::Reset();
    Settings::Save();
    Background::Shutdown();
    Controllers::Stop();
#ifdef HAS_SANITIZERS
    __lsan_do_leak_check();  // now, since what the graphics driver holds looks lost once it is unloaded
#endif
    // The renderer may never have started when drawing is off. It stops before the window that it
    // draws into is closed.
    if (Renderer::IsStarted()) Renderer::Stop();
    Window::Close();
    AudioDevice::Close();
    // Given up last, after everything above that may still save.
    Get().ownSaves.reset();
}

}  // namespace

int Application::Run(const std::string& title, const Options& options, const std::function<void()>& start) {
    Get().title = title;
    Get().options = options;
    // Set before anything is loaded, so that a run that draws nothing unpacks pixels only where
    // they are asked for.
    if (options.noDraw) PixelGrid::startOfUnpacking = Background::Batch::Start::WhenNeeded;
    if (SetUp() && (options.noDraw || StartDrawing())) {
        start();
        if (!options.tour.empty()) Tour::Start();
        RunFrames();
    } else if (Tour::Failure().empty()) {
        // A failure of set-up that is not the tour's ends here. A tour that could not be read goes
        // on below, so that its failure is printed like that of one that failed while running.
        CleanUp();
        return 1;
    }
    std::string failure = Tour::Failure();
    // Screens are compared only after a tour that went through and ended the program; a failure of
    // the tour itself is not overwritten.
    if (failure.empty() && !Get().isHandedOver) failure = ScreenCopies::Finish();
    CleanUp();
    return Result(failure);  // the last line that is printed
}

const Options& Application::GetOptions() {
    return Get().options;
}

void Application::SetHurried(bool hurried) {
    Get().hurried = hurried;
}

void Application::TellProblem(const std::string& text) {
    Log::Error("[App] {}", text);
    if (!Get().options.IsScripted()) Window::ShowProblem(Get().title, text);  // a script would close no box
}

void Application::TakePicture(const std::string& name) {
    Get().pictures.push_back(name);
}
