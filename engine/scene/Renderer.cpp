#include "engine/scene/Renderer.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "engine/graphics/Blending.h"
#include "engine/graphics/Brush.h"
#include "engine/graphics/ChangedArea.h"
#include "engine/graphics/CornerShade.h"
#include "engine/graphics/Pages.h"
#include "engine/graphics/PassPrograms.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Target.h"
#include "engine/graphics/Window.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/DisplayList.h"
#include "engine/scene/DrawOrder.h"
#include "engine/scene/View.h"
#include "engine/scene/ViewPicture.h"

namespace {

// From this share on, changes are drawn as quickly with all the rest.
constexpr float MuchOfTheScreen = 0.6f;
constexpr int MostBusyFrames = 3;

struct DrawingState {
    bool isAllStale = true;
    int screen = -1;      // its change number, when it was last drawn
    ChangedArea changed;  // what the screen doesn't show yet
    Target kept;          // the screen's last picture
    bool isKept = false;
    int busyFrames = MostBusyFrames;  // in a row, in which much has changed
    Renderer::Statistics statistics;
    std::vector<DrawOrder::Section> sections;
    int firstScreen = 0;  // its change number at the start
    Target captured;
};
DrawingState drawingState;

// Brings all that is shown up to date, and notes where the screen is another one. `isExact`: leaves nothing for later.
void Refresh(bool isExact) {
    ChangedArea& changed = drawingState.changed;
    bool isAllStale = std::exchange(drawingState.isAllStale, false);
    isAllStale |= Window::TakeLostPicture();
    isAllStale |= DrawOrder::Refresh();
    isAllStale |= std::exchange(drawingState.screen, Screen::ChangeNumber()) != Screen::ChangeNumber();
    if (isAllStale) changed.AddAll();
    changed.Add(DrawOrder::TakeChanged(nullptr), {}, 0);
    bool isLowest = true;
    for (const View* view : View::All()) {
        ChangedArea ofView = DrawOrder::TakeChanged(view);
        if (!view->IsActiveAndEnabled()) continue;
        if (isAllStale) ofView.AddAll();
        const bool isOnScreen = !view->Painted().IsImage();
        changed.Add(view->Painted().Refresh(ofView, isLowest && isOnScreen, isExact), {}, 0);
        isLowest &= !isOnScreen;
    }
}

enum class What { All, Pictures, Texts };

// Draws what a view shows, or the screen's own canvases, into the present target.
void DrawCanvases(const View* view, What what = What::All) {
    Brush::Begin(view != nullptr ? view->Painted().Light() : Color());
    const Vec2 screen = Screen::Size();
    const Transform toTarget{2 / screen.x, 0, -1, 0, 2 / screen.y, -1};
    DrawOrder::Collect(view, drawingState.sections);
    for (const DrawOrder::Section& section : drawingState.sections) {
        const Transform place = toTarget * section.outermost->ToPixels();
        section.list->Bind();
        for (size_t i = section.firstBatch; i < section.endBatch; i++) {
            const Brush::Batch& batch = section.list->Batches()[i];
            if (what == What::All || batch.isText == (what == What::Texts)) Brush::Draw(batch, place);
        }
    }
}

void DrawView(const View& view) {
    ViewPicture& painted = view.Painted();
    if (!painted.IsNeeded()) {
        DrawCanvases(&view);
    } else {
        painted.Show();
        if (painted.IsOnlyEnlarged()) DrawCanvases(&view, What::Texts);
    }
    if (view.fullScreenLook > 0 && !painted.IsFramed())
        CornerShade::Draw(view.fullScreenLook * ViewPicture::DarkestCorner);
}

void DrawViewsAndScreen() {
    const auto covers = [](const View* view) { return view->IsActiveAndEnabled() && view->Painted().Covers(); };
    if (std::ranges::none_of(View::All(), covers)) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    for (const View* view : View::All())
        if (view->IsActiveAndEnabled() && !view->Painted().IsImage()) DrawView(*view);
    DrawCanvases(nullptr);
}

// Draws everything in this area; `bind` makes the target for it the present one.
template <class F>
void DrawArea(const ChangedArea& area, F bind) {
    for (const View* view : View::All()) {
        if (!view->IsActiveAndEnabled()) continue;
        const What what = view->Painted().IsOnlyEnlarged() ? What::Pictures : What::All;
        view->Painted().Prepare([view, what] { DrawCanvases(view, what); }, !area.IsAll());
    }
    bind();
    area.ForEach(DrawViewsAndScreen);
}

template <class F>
void DrawAll(F bind) {
    ChangedArea all;
    all.AddAll();
    DrawArea(all, bind);
}

// The window's own picture is lost whenever it is presented. Where little changes, the screen is kept in a target of
// our own, in which only that is drawn again; where everything moves, this would be one copy too many.
void DrawChanged() {
    const Vec2 screen = Screen::Size();
    ChangedArea& changed = drawingState.changed;
    int& busy = drawingState.busyFrames;
    busy = changed.Share(screen) > MuchOfTheScreen ? std::min(busy + 1, MostBusyFrames) : 0;
    if (busy == MostBusyFrames) {
        drawingState.isKept = false;
        return DrawAll(Target::BindScreen);
    }
    if (!std::exchange(drawingState.isKept, true)) changed.AddAll();
    Target& kept = drawingState.kept;
    kept.Resize(static_cast<int>(screen.x), static_cast<int>(screen.y));
    DrawArea(changed, [] { drawingState.kept.Bind(); });
    kept.CopyToScreen();
}

}  // namespace

bool Renderer::Start() {
    if (IsStarted()) return true;
    const auto* version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
    if (version == nullptr) {
        Log::Error("[Renderer] There is no context to draw with.");
        return false;
    }
    Log::Info("[Renderer] {} on {}", version, reinterpret_cast<const char*>(glGetString(GL_RENDERER)));
    drawingState.isAllStale = true;
    drawingState.firstScreen = Screen::ChangeNumber();
    Blending::Start();
    Pages::Start();
    return true;
}

void Renderer::Stop() {
    if (!IsStarted()) return;
    Log::Info("[Renderer] Textures took up to {} MB.", (Pages::MostBytes() + (1 << 20) - 1) >> 20);
    Brush::Stop();
    CornerShade::Stop();
    PassPrograms::Stop();
    Pages::Stop();
    drawingState.captured.Delete();
    drawingState.kept.Delete();
}

bool Renderer::IsStarted() {
    return Pages::IsStarted();
}

void Renderer::DrawAllNextFrame() {
    drawingState.isAllStale = true;
}

bool Renderer::DrawFrame() {
    if (!IsStarted()) return false;
    Texture::UploadSome(false);
    Refresh(false);
    while (Texture::AreAwaited() && Texture::UploadSome(true)) Refresh(false);
    if (drawingState.changed.IsEmpty()) return false;
    Brush::TakeWork();
    DrawChanged();
    drawingState.changed.Clear();
    const Brush::Work work = Brush::TakeWork();
    drawingState.statistics = {work.calls, work.triangles, Pages::Bytes()};
    return true;
}

Bitmap Renderer::Capture() {
    if (!IsStarted()) return {};
    // What is drawn now may still want pictures that nobody has asked for before.
    Refresh(true);
    while (Texture::UploadSome(true)) Refresh(true);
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
    return Target::Read(width, height);
}

Renderer::Statistics Renderer::LastFrame() {
    return drawingState.statistics;
}
