/*
 * Fills a list box with the given options and serves it until it is closed. Show sizes the box
 * and, if asked, docks it, then starts the routine Fill, which waits for the list, hands it the
 * entries and sets state to 2. Only from then until Close does UpdateControl answer the back
 * input. The cancellation overlay is faded out by Show and in again by Close.
 */
#include "game/ui/UIContextMenuMobile.h"

#include <utility>

#include "game/foundation/audio/SFX.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/UICancellationOverlayMobile.h"

namespace {

constexpr float DockedWidth = 600;
constexpr float DockedShift = 100;
constexpr float DockedDrop = 36;  // leaves the heading of the box free

}  // namespace

void UIContextMenuMobile::Declare(Fields<UIContextMenuMobile>& fields) {
    fields("listContainer", &UIContextMenuMobile::listContainer);
    fields("osa_vertical", &UIContextMenuMobile::osa_vertical);
    fields("listDisplay", &UIContextMenuMobile::listDisplay);
    fields("darkOverlay", &UIContextMenuMobile::darkOverlay);
}

void UIContextMenuMobile::Show(std::vector<Option> options, std::function<void()> ready, Placement placement,
                               BackButton backButton) {
    state = 1;
    SFX::PlayGenericSelect();
    isHidingCancellationOverlay_ = backButton == BackButton::Fades;
    if (isHidingCancellationOverlay_) UICancellationOverlayMobile::FadeOut();
    options_ = std::move(options);
    // Counts options_, so they must be in place first.
    FitHeight();
    if (placement == Placement::Right) DockRight();
    Panel::Appear(Owner());
    Start(Fill(std::move(ready)), "fill");
}

// No higher than its entries need.
void UIContextMenuMobile::FitHeight() {
    Rectangle& container = listContainer->Rect();
    const ListView& list = osa_vertical->List();
    const float frame = container.Size().y - osa_vertical->Rect().Size().y;
    // A row is an entry with one gap, and the surplus gap is taken off again: three entries of 100
    // with gaps of 10 need 110 * 3 - 10 = 320. The present height is the upper limit.
    const float row = list.rowTemplate->Rect().Size().y + list.spacing.y;
    const float rows = row * static_cast<float>(options_.size()) - list.spacing.y;
    container.SetHeight(std::min(container.Size().y, frame + list.before + rows + list.after));
}

void UIContextMenuMobile::DockRight() {
    Rectangle& container = listContainer->Rect();
    // Apart from the drop, only horizontal values change, so the height set by FitHeight stays.
    container.SetAnchors({1, container.AnchorMin().y}, {1, container.AnchorMax().y});
    container.SetPivot({1, container.Pivot().y});
    container.SetPosition({0, -DockedDrop});
    container.SetSizeOffset({DockedWidth, container.SizeOffset().y});
    Rectangle& list = osa_vertical->Rect();
    list.SetSizeOffset({1, list.SizeOffset().y});
    list.SetX(list.Position().x + DockedShift);
    darkOverlay->SetActive(false);

    const ServiceMobile::ResolutionProfile* profile = ServiceMobile::ComputeCurrentResolutionProfile();
    // Without a profile, or with a width of 0 or less, the rows keep the template's own width.
    if (profile == nullptr || profile->contextMenuOSAButtonWidthWhenRightPlacement <= 0) return;
    const auto width = static_cast<float>(profile->contextMenuOSAButtonWidthWhenRightPlacement);
    Object& item = *osa_vertical->List().rowTemplate;
    item.Rect().SetWidth(width);
    Rectangle& button = item.Find("background")->Rect();
    button.SetAnchors({0.5f, 0}, {0.5f, 1});
    button.SetSizeOffset({width, button.SizeOffset().y});
    const int32_t x = profile->contextMenuOSAButtonXWhenRightPlacement;
    if (x != 0) button.SetX(static_cast<float>(x));
}

Routine UIContextMenuMobile::Fill(std::function<void()> ready) {
    co_await Until([this] { return osa_vertical->IsInitialized(); });
    osa_vertical->Data.clear();
    for (const Option& option : options_) osa_vertical->Data.push_back({option});
    osa_vertical->NotifyChanged();
    state = 2;
    if (ready) ready();
}

void UIContextMenuMobile::Close(AfterClose afterClose, std::function<void()> closed) {
    state = 1;
    // The flag is cleared as it is read, so a second Close fades nothing in.
    if (std::exchange(isHidingCancellationOverlay_, false)) UICancellationOverlayMobile::FadeIn();
    if (afterClose == AfterClose::Destroy) Panel::Discard(Owner());
    if (closed) closed();
}

float UIContextMenuMobile::ShadeAlpha() const {
    // A docked menu has no shade, because DockRight switches the overlay off.
    return darkOverlay->IsActive() ? darkOverlay->Get<Image>()->GetColor().a : 0;
}

void UIContextMenuMobile::UpdateControl() {
    if (state != 2 || options_.empty() || !ScreenInput::Back()) return;
    // A copy, since the action may close the menu and destroy the stored function while it runs.
    // The last option needs an action: calling an empty std::function throws.
    const std::function<void()> leave = options_.back().onTrigger;
    leave();
}
