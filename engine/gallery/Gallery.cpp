/*
 * Runs the gallery scene: a column of tabs and the page that belongs to the chosen one. Build
 * first hooks the gallery's own pictures, sounds, bodies, font and layouts into the layout loader,
 * then builds the scene from its layout. From then on clicks and the pad's up and down both end in
 * Show, which repaints the tabs and replaces the page's objects. shown_ holds the name of the
 * present tab, from which Choose finds its neighbour.
 */
#include "engine/gallery/Gallery.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/gallery/GalleryArt.h"
#include "engine/gallery/GalleryBodies.h"
#include "engine/gallery/GalleryControls.h"
#include "engine/gallery/GalleryDevices.h"
#include "engine/gallery/GalleryLayouts.h"
#include "engine/gallery/GalleryLists.h"
#include "engine/gallery/GalleryMotion.h"
#include "engine/gallery/GalleryPlayer.h"
#include "engine/gallery/GallerySounds.h"
#include "engine/gallery/GalleryTypist.h"
#include "engine/gallery/GalleryViews.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/interface/Button.h"
#include "engine/interface/LayoutFile.h"
#include "engine/interface/LayoutFolder.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"

namespace {

constexpr std::string_view Prefix = "gallery/";

// Made on the first call and kept, so all lookups go through the same folder.
LayoutFolder& Layouts() {
    static LayoutFolder folder(Files::SourceFolder());
    return folder;
}

// The name keeps its prefix, so "gallery/x" is read from gallery/x.json in the source folder. The
// body's pictures come from GalleryArt.
std::shared_ptr<SkeletonData> FindBody(std::string_view name) {
    const auto text = Files::Read(Files::SourceFolder() / (std::string(name) + ".json"));
    return text ? SkeletonData::Create(Blob::Of(*text), std::string(name), GalleryArt::Find) : nullptr;
}

// Every name gets the same outlined font.
std::shared_ptr<FontAsset> FindFont(std::string_view) {
    return FontAsset::BuiltIn()->WithOutline(0.08f, {0.17f, 0.29f, 0.49f});
}

// Whatever begins with the gallery's name comes from here, everything else from the one who was asked before.
template <class Answer, class Found>
void Provide(std::function<Answer(std::string_view)>& asked, Found found) {
    // The old function moves into the new one before the assignment replaces it. Each call thus
    // adds a link in front of the earlier providers.
    asked = [before = std::move(asked), found](std::string_view name) -> Answer {
        if (name.starts_with(Prefix)) return found(name);
        // There may have been no provider, and calling an empty std::function throws.
        return before ? before(name) : Answer();
    };
}

void ProvideAssets() {
    static bool provided = false;
    // Runs once however often the scene is built, as each further run would wrap the providers
    // again.
    if (std::exchange(provided, true)) return;
    LayoutAssets assets = LayoutFile::Assets();
    Provide(assets.sprite, GalleryArt::Find);
    Provide(assets.sound, GallerySounds::Find);
    Provide(assets.skeleton, FindBody);
    Provide(assets.font, FindFont);
    Provide(assets.layout, [](std::string_view name) { return Layouts().Find(name); });
    LayoutFile::SetAssets(std::move(assets));
}

}  // namespace

void Gallery::Declare(Fields<Gallery>& fields) {
    fields("inside", &Gallery::inside_);
    fields("tabs", &Gallery::tabs_);
    fields("page", &Gallery::page_);
}

void Gallery::Register() {
    ComponentClass::Register<Gallery>("Gallery");
    ComponentClass::Register<GalleryBodies>("GalleryBodies");
    ComponentClass::Register<GalleryControls>("GalleryControls");
    ComponentClass::Register<GalleryDevices>("GalleryDevices");
    ComponentClass::Register<GalleryLayouts>("GalleryLayouts");
    ComponentClass::Register<GalleryLists>("GalleryLists");
    ComponentClass::Register<GalleryMotion>("GalleryMotion");
    ComponentClass::Register<GalleryPlayer>("GalleryPlayer");
    ComponentClass::Register<GalleryTypist>("GalleryTypist");
    ComponentClass::Register<GalleryViews>("GalleryViews");
}

bool Gallery::Build() {
    // Must come before the layout is built, which may ask for assets under the gallery's prefix.
    ProvideAssets();
    return LayoutFile::Build(Layouts().Find("gallery/gallery"), "gallery", nullptr) != nullptr;
}

void Gallery::Created() {
    // The name is copied into the click, which outlives this loop.
    for (const Object* tab : tabs_->Children())
        if (Button* button = tab->Get<Button>()) button->OnClick([this, name = tab->Name()] { Show(name); });
    if (tabs_->ChildCount() > 0) Show(tabs_->Child(0)->Name());
}

void Gallery::Update() {
    FitSafeArea();
    if (Input::Pressed("DPAD-DOWN")) Choose(1);
    if (Input::Pressed("DPAD-UP")) Choose(-1);
}

void Gallery::Destroyed() {
    GalleryArt::Forget();
}

void Gallery::Choose(int step) {
    const Object* present = tabs_->Find(shown_);
    const int count = tabs_->ChildCount();
    // Adding count keeps the remainder from going negative: from the first of five tabs, a step of
    // -1 gives (0 - 1 + 5) % 5 = 4, the last.
    if (present != nullptr) Show(tabs_->Child((present->Index() + step + count) % count)->Name());
}

void Gallery::Show(const std::string& page) {
    shown_ = page;
    for (const Object* tab : tabs_->Children())
        if (Image* image = tab->Get<Image>())
            image->SetSprite(GalleryArt::Find(tab->Name() == page ? "gallery/button-chosen" : "gallery/button"));
    // The old page goes first, or both would share the parent.
    page_->DestroyChildren();
    // Tab names double as layout names: "Controls" opens gallery/pages/controls.
    const std::string name = "gallery/pages/" + Text::LowerAscii(page);
    LayoutFile::Build(Layouts().Find(name), name, page_.Get());
}

void Gallery::FitSafeArea() {
    // Nothing is laid out again until the screen changes. The starting -1 is there to let the
    // first update through.
    if (screenChange_ == Screen::ChangeNumber()) return;
    screenChange_ = Screen::ChangeNumber();
    const float scale = Owner().GetCanvas()->ScaleFactor();
    // Screen pixels become canvas units, and the far corner counts from the screen's far corner.
    // With a scale of 2 and a safe area from 100 to 1900 on a screen 2000 wide, the offsets are 50
    // and -50.
    inside_->Rect().SetOffsetMin(Screen::SafeArea().min / scale);
    inside_->Rect().SetOffsetMax((Screen::SafeArea().max - Screen::Size()) / scale);
}
