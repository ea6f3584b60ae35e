#include "Renderer.h"

#include <GLES3/gl3.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <algorithm>
#include <array>

#include "Canvas.h"
#include "DisplayList.h"
#include "DrawOrder.h"
#include "Log.h"
#include "LookKind.h"
#include "Pages.h"
#include "Program.h"
#include "Screen.h"
#include "Target.h"
#include "Time.h"
#include "View.h"

namespace {

struct State {
    bool isStarted = false;
    bool isAllStale = true;
    int screen = -1;  // its change number, when it was last drawn
    Renderer::Statistics statistics;
    std::array<Program, static_cast<size_t>(Look::Kind::Count)> programs;
    std::vector<DrawOrder::Section> sections;
};
State state;

// The software renderer takes and frees a block of memory at each change of state. Given back to the system every time
// and taken again, it costs fifty times as much as the change itself.
void KeepFreedMemory() {
#ifdef __GLIBC__
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
#endif
}

const Program& ProgramFor(const Look* look) {
    const Look::Kind kind = look != nullptr ? look->kind : Look::Kind::Plain;
    Program& program = state.programs[static_cast<size_t>(kind)];
    if (!program) program = Program::ForGraphics(LookKind::Of(kind).body);
    return program;
}

void DrawBatch(const DisplayList::Batch& batch, const Transform& place) {
    const Program& program = ProgramFor(batch.look);
    program.Use();
    program.SetPlace(place);
    if (batch.look != nullptr) program.SetLook(*batch.look, static_cast<float>(Time::Now()));
    glBindTexture(GL_TEXTURE_2D, Pages::Texture(batch.page != 0 ? batch.page : Pages::AnyShared()));
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(batch.first * sizeof(uint32_t)));
    ++state.statistics.drawCalls;
    state.statistics.triangles += static_cast<int>(batch.count / 3);
}

// Draws what a view shows, or the screen's own canvases, into the present target.
void DrawCanvases(const View* view) {
    const Vec2 screen = Screen::Size();
    const Transform toTarget{2 / screen.x, 0, -1, 0, 2 / screen.y, -1};
    DrawOrder::Collect(view, state.sections);
    for (const DrawOrder::Section& section : state.sections) {
        const Transform place = toTarget * section.outermost->ToPixels();
        section.list->Bind();
        for (size_t i = section.firstBatch; i < section.endBatch; i++) DrawBatch(section.list->Batches()[i], place);
    }
}

void DrawScreen() {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_ONE, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (const View* view : View::All())
        if (view->IsActiveAndEnabled()) DrawCanvases(view);
    DrawCanvases(nullptr);
}

}  // namespace

bool Renderer::Start() {
    if (state.isStarted) return true;
    const auto* version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
    if (version == nullptr) {
        Log::Error("[Renderer] There is no context to draw with.");
        return false;
    }
    Log::Info("[Renderer] {} on {}", version, reinterpret_cast<const char*>(glGetString(GL_RENDERER)));
    KeepFreedMemory();
    state.isStarted = true;
    state.isAllStale = true;
    Pages::Start();
    return true;
}

void Renderer::Stop() {
    if (!state.isStarted) return;
    Log::Info("[Renderer] Textures took up to {} MB.", (Pages::MostBytes() + (1 << 20) - 1) >> 20);
    for (Program& program : state.programs) program.Delete();
    Pages::Stop();
    state = {};
}

bool Renderer::IsStarted() {
    return state.isStarted;
}

void Renderer::DrawAllNextFrame() {
    state.isAllStale = true;
}

bool Renderer::DrawFrame() {
    if (!state.isStarted) return false;
    Canvas::FollowScreen();
    Texture::UploadSome(false);
    bool hasChanged = std::exchange(state.isAllStale, false);
    hasChanged |= DrawOrder::Refresh();
    hasChanged |= std::exchange(state.screen, Screen::ChangeNumber()) != Screen::ChangeNumber();
    for (const View* view : View::All()) hasChanged |= DrawOrder::HasChanged(view);
    hasChanged |= DrawOrder::HasChanged(nullptr);
    if (!hasChanged) return false;

    state.statistics = {};
    const Vec2 screen = Screen::Size();
    Target::BindScreen(static_cast<int>(screen.x), static_cast<int>(screen.y));
    DrawScreen();
    state.statistics.pageBytes = Pages::Bytes();
    return true;
}

Bitmap Renderer::Capture() {
    if (!state.isStarted) return {};
    Canvas::FollowScreen();
    Texture::UploadSome(true);
    DrawOrder::Refresh();
    state.isAllStale = true;
    Target target;
    const Vec2 screen = Screen::Size();
    target.Resize(static_cast<int>(screen.x), static_cast<int>(screen.y));
    target.Bind();
    DrawScreen();
    return target.Read();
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
    return state.statistics;
}
