/*
 * Draws a frame when something has changed, and can also read the picture back. DrawFrame uploads
 * textures, lets Refresh find out whether anything is new, and then has DrawAll prepare the views
 * and put them and the screen's own canvases into the target. Capture goes the same way but draws
 * in any case. All of it shares drawingState, and nothing is drawn before Start has found a
 * context.
 */
#include "engine/graphics/Renderer.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <utility>

#include "engine/app/Screen.h"
#include "engine/core/Log.h"
#include "engine/graphics/Brush.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/DrawOrder.h"
#include "engine/graphics/Pages.h"
#include "engine/graphics/PassPrograms.h"
#include "engine/graphics/Target.h"
#include "engine/graphics/View.h"
#include "engine/graphics/ViewPicture.h"

namespace {

struct DrawingState {
    bool isStarted = false;
    bool isAllStale = true;
    bool waitsForPictures = false;
    // No change number is -1, so the first frame counts as changed.
    int screen = -1;  // its change number, when it was last drawn
    Renderer::Statistics statistics;
    std::vector<DrawOrder::Section> sections;
    int firstScreen = 0;  // its change number at the start
    // Gets its size in Capture, and only when the screen has changed since the start.
    Target captured;
};
DrawingState drawingState;

// Brings all that is shown up to date. False when the screen's picture is still the same.
bool Refresh() {
    // Cleared before the work, so that a DrawAllNextFrame during it counts for the following
    // frame. Below, |= rather than || makes sure that each refresh runs even when a change is
    // already known.
    bool isAllStale = std::exchange(drawingState.isAllStale, false);
    isAllStale |= DrawOrder::Refresh();
    // Stores the present number and compares the one before with it.
    isAllStale |= std::exchange(drawingState.screen, Screen::ChangeNumber()) != Screen::ChangeNumber();
    bool hasChanged = DrawOrder::HasChanged(nullptr) || isAllStale;
    // True up to the first enabled view that goes to the screen. For an image followed by two
    // views on the screen, Refresh gets false, true, false.
    bool isLowest = true;
    for (const View* view : View::All()) {
        const bool haveCanvasesChanged = DrawOrder::HasChanged(view);
        if (!view->IsActiveAndEnabled()) continue;
        const bool isOnScreen = !view->Painted().IsImage();
        hasChanged |= view->Painted().Refresh(haveCanvasesChanged || isAllStale, isLowest && isOnScreen);
        isLowest &= !isOnScreen;
    }
    return hasChanged;
}

// Draws what a view shows, or the screen's own canvases, into the present target.
void DrawCanvases(const View* view) {
    Brush::Begin();
    const Vec2 screen = Screen::Size();
    // Takes pixels to the range from -1 to 1: at a width of 1920, x = 0 gives -1, 960 gives 0 and
    // 1920 gives 1.
    const Transform toTarget{2 / screen.x, 0, -1, 0, 2 / screen.y, -1};
    DrawOrder::Collect(view, drawingState.sections);
    for (const DrawOrder::Section& section : drawingState.sections) {
        const Transform place = toTarget * section.outermost->ToPixels();
        section.list->Bind();
        for (size_t i = section.firstBatch; i < section.endBatch; i++) Brush::Draw(section.list->Batches()[i], place);
    }
}

// Draws everything; `bind` makes the target for it the present one.
template <class F>
void DrawAll(F bind) {
    for (const View* view : View::All())
        if (view->IsActiveAndEnabled()) view->Painted().Prepare([view] { DrawCanvases(view); });
    // After all Prepare calls, so that the rest lands in the right target whatever they have
    // bound.
    bind();
    const auto covers = [](const View* view) { return view->IsActiveAndEnabled() && view->Painted().Covers(); };
    // Clearing is needed only if no view covers the whole target; otherwise the former picture
    // would show through.
    if (std::ranges::none_of(View::All(), covers)) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    for (const View* view : View::All()) {
        if (!view->IsActiveAndEnabled() || view->Painted().IsImage()) continue;
        if (view->Painted().IsNeeded())
            view->Painted().Show();
        else
            DrawCanvases(view);
    }
    // Last, so that the screen's own canvases lie on top of the views.
    DrawCanvases(nullptr);
}

}  // namespace

bool Renderer::Start() {
    if (drawingState.isStarted) return true;
    const auto* version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
    // glGetString gives null when no context is current.
    if (version == nullptr) {
        Log::Error("[Renderer] There is no context to draw with.");
        return false;
    }
    Log::Info("[Renderer] {} on {}", version, reinterpret_cast<const char*>(glGetString(GL_RENDERER)));
    drawingState.isStarted = true;
    // The pictures of a former context are gone, so everything has to be drawn again.
    drawingState.isAllStale = true;
    drawingState.firstScreen = Screen::ChangeNumber();
    Pages::Start();
    return true;
}

void Renderer::Stop() {
    if (!drawingState.isStarted) return;
    // Rounded up to whole megabytes: 5,000,000 bytes are given as 5.
    Log::Info("[Renderer] Textures took up to {} MB.", (Pages::MostBytes() + (1 << 20) - 1) >> 20);
    Brush::Stop();
    PassPrograms::Stop();
    Pages::Stop();
    drawingState.captured.Delete();
    drawingState.isStarted = false;
}

bool Renderer::IsStarted() {
    return drawingState.isStarted;
}

void Renderer::DrawAllNextFrame() {
    drawingState.isAllStale = true;
}

void Renderer::SetWaitsForPictures(bool waits) {
    drawingState.waitsForPictures = waits;
}

bool Renderer::WaitsForPictures() {
    return drawingState.waitsForPictures;
}

// False means that nothing was drawn and the picture on the screen still holds; the statistics
// then stay those of the last drawn frame.
bool Renderer::DrawFrame() {
    if (!drawingState.isStarted) return false;
    Texture::UploadSome(false);
    bool isNew = Refresh();
    while (drawingState.waitsForPictures && Texture::UploadSome(true)) isNew |= Refresh();
    if (!isNew) return false;
    // The result is dropped, so that work done before, as by Capture, isn't counted for this
    // frame.
    Brush::TakeWork();
    DrawAll(Target::BindScreen);
    const Brush::Work work = Brush::TakeWork();
    drawingState.statistics = {work.calls, work.triangles, Pages::Bytes()};
    return true;
}

Bitmap Renderer::Capture() {
    // Refresh uses up the signs of change. Its answer therefore goes back into isAllStale, or the
    // next DrawFrame would take the screen for unchanged and skip it.
    if (!drawingState.isStarted) return {};
    // What is drawn now may still want pictures that nobody has asked for before.
    drawingState.isAllStale |= Refresh();
    while (Texture::UploadSome(true)) drawingState.isAllStale |= Refresh();
    const Vec2 screen = Screen::Size();
    const int width = static_cast<int>(screen.x), height = static_cast<int>(screen.y);
    // An invisible window keeps the size that it was opened with. Otherwise its own target is the quickest: it has its
    // memory and its programs already.
    if (drawingState.firstScreen == Screen::ChangeNumber()) {
        DrawAll(Target::BindScreen);
    } else {
        drawingState.captured.Resize(width, height);
        DrawAll([] { drawingState.captured.Bind(); });
    }
    // Reads from the target that DrawAll has just bound.
    return Target::Read(width, height);
}

Renderer::PagePart Renderer::AllocatePagePart(int width, int height) {
    return Pages::AllocatePart(width, height);
}

void Renderer::WritePagePart(const PagePart& part, const uint32_t* pixels) {
    Pages::WritePart(part, pixels, Pages::Border::Clear);
}

void Renderer::FreePagePart(const PagePart& part) {
    Pages::FreePart(part);
}

Renderer::Statistics Renderer::LastFrame() {
    return drawingState.statistics;
}
