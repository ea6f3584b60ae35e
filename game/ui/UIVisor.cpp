/*
 * Runs the menu frame: two parts that slide between recorded places, a header, and a row of button
 * hints that appears with a delay. Show first puts everything away and empties it, so header and
 * hints must be set after it, as Open does with the header. The slide and the hints' delay are
 * separate tweens, mainSequence_ and blockSequence_, and can be stopped apart. SetBottomBlocks
 * remembers what it showed and in which language, to pass over a repeated request.
 */
#include "game/ui/UIVisor.h"

#include <algorithm>
#include <array>

#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/text/MagnifyLabel.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr float SlideSeconds = 0.35f;
constexpr double SecondsUntilBar = 0.4;
constexpr double SecondsUntilHints = 0.5;
// Triggers have no pictures.
constexpr std::array<std::string_view, 4> Skipped{"l", "r", "zl", "zr"};

// Gives the list's end when nothing matches. An object has a name of its own, a component goes by
// its owner's.
template <class T>
auto FindNamed(const std::vector<Ref<T>>& list, std::string_view name) {
    return std::ranges::find_if(list, [name](const Ref<T>& one) {
        if constexpr (std::is_same_v<T, Object>)
            return Text::EqualsIgnoringCase(one->Name(), name);
        else
            return Text::EqualsIgnoringCase(one->Owner().Name(), name);
    });
}

}  // namespace

void UIVisor::Declare(Fields<UIVisor>& fields) {
    fields("mainCanvas", &UIVisor::mainCanvas);
    fields("top", &UIVisor::top);
    fields("bottom", &UIVisor::bottom);
    // Place and SlideTo read indices 0 (top) and 1 (bottom) without looking at the size, hence the
    // counts.
    fields("serializedActivatedPositions", &UIVisor::serializedActivatedPositions).Count(2, 2);
    fields("serializedDeactivatedPositions", &UIVisor::serializedDeactivatedPositions).Count(2, 2);
    fields("labelHeader", &UIVisor::labelHeader);
    fields("topHeaders", &UIVisor::topHeaders);
    fields("bottomBlocks", &UIVisor::bottomBlocks);
    fields("bottomVisibility", &UIVisor::bottomVisibility);
    fields("hidingBar", &UIVisor::hidingBar).Optional();
}

UIVisor* UIVisor::Open(Object& screen, int sortingOrder, std::string_view icon, std::string_view file, int32_t line) {
    auto* visor = UIPrefabLoader::Spawn<UIVisor>("ui-visor", &screen);
    if (visor == nullptr) return nullptr;
    visor->SetSortingOrder(sortingOrder);
    visor->Show();
    visor->SetHeader(icon, file, line);
    return visor;
}

// --- Header

void UIVisor::ClearHeader() {
    for (const Ref<Object>& icon : topHeaders) icon->SetActive(false);
    labelHeader->SetText("");
    labelHeader->SetEnabled(false);
}

void UIVisor::SetHeader(std::string_view icon, std::string_view file, int32_t line) {
    ClearHeader();
    // An icon name that isn't in the list leaves the title without a picture.
    const auto found = FindNamed(topHeaders, icon);
    if (found != topHeaders.end()) (*found)->SetActive(true);
    labelHeader->SetText(GameStrings::Get(file, line));
    labelHeader->SetEnabled(true);
    MagnifyLabel::ExecuteIfNecessary(150, {labelHeader.Get()});
}

// --- Hints

void UIVisor::ClearBottomBlocks() {
    blockSequence_.Kill();
    // Forgotten too, so that the same hints asked for again are built anew.
    shownBlocks_.clear();
    bottomVisibility->SetActive(false);
    for (const Ref<UIVisorBlock>& block : bottomBlocks) block->Clear();
    if (hidingBar) hidingBar->SetActive(true);
}

// Hints of unknown buttons are passed over. The first ones appear a moment after their bar.
void UIVisor::SetBottomBlocks(const std::vector<BlockDefinition>& definitions) {
    const std::string language = GameStrings::GetCurrentLanguage()->id;
    // The language counts because the same file and line then give other words.
    if (definitions == shownBlocks_ && language == blocksLanguage_) return;
    // Read before ClearBottomBlocks, which turns the bar off. With the bar there both delays are
    // 0; otherwise it comes at 0.4 seconds and the hints at 0.5.
    const bool isBarThere = bottomVisibility->IsActive();
    const double barAt = isBarThere ? 0 : SecondsUntilBar, hintsAt = isBarThere ? 0 : SecondsUntilHints;
    ClearBottomBlocks();
    if (Configuration::IsGameplayPlatformMobile()) return;
    shownBlocks_ = definitions;
    blocksLanguage_ = language;
    Sequence appearing(*this);
    for (const BlockDefinition& definition : definitions) {
        UIVisorBlock* block = FindBlock(definition.type);
        if (block == nullptr) continue;
        block->Populate(GameStrings::Get(definition.text.first, definition.text.second));
        // Puts the row in the order of the definitions, whatever order the template has.
        block->Owner().MoveLast();
        block->Hide();
        appearing.CallAt(hintsAt, [block = Ref<UIVisorBlock>(block)] { block->Show(); });
    }
    appearing.CallAt(barAt, [this] {
        bottomVisibility->SetActive(true);
        if (hidingBar) hidingBar->SetActive(false);
    });
    blockSequence_ = appearing.Begin();
}

UIVisorBlock* UIVisor::FindBlock(std::string_view type) const {
    // Lowered because Skipped is compared exactly: ZL becomes zl and gets no block.
    const std::string name = Text::LowerAscii(type);
    if (std::ranges::find(Skipped, name) != Skipped.end()) return nullptr;
    const auto found = FindNamed(bottomBlocks, name);
    return found != bottomBlocks.end() ? found->Get() : nullptr;
}

// --- Coming and going

void UIVisor::Record(std::vector<Vec2>& positions) const {
    positions = {top->Rect().Position(), bottom->Rect().Position()};
}

void UIVisor::Place(const std::vector<Vec2>& positions) {
    top->Rect().SetPosition(positions[0]);
    bottom->Rect().SetPosition(positions[1]);
}

void UIVisor::SlideTo(const std::vector<Vec2>& positions) {
    Sequence slide(*this);
    slide.Insert(0, Tween::Move(*top, positions[0], SlideSeconds));
    slide.Insert(0, Tween::Move(*bottom, positions[1], SlideSeconds));
    mainSequence_ = slide;
}

void UIVisor::ResetToDeactivated() {
    // Stopped first, or a running slide would move the parts away from where Place puts them.
    Kill();
    Place(serializedDeactivatedPositions);
    ClearBottomBlocks();
    ClearHeader();
}

void UIVisor::ResetToActivated() {
    // Only the slide is stopped; header and hints stay filled while Hide slides them out.
    mainSequence_.Kill();
    Place(serializedActivatedPositions);
}

void UIVisor::Show() {
    ResetToDeactivated();
    SlideTo(serializedActivatedPositions);
}

void UIVisor::Hide() {
    ResetToActivated();
    SlideTo(serializedDeactivatedPositions);
}

void UIVisor::Kill() {
    mainSequence_.Kill();
    blockSequence_.Kill();
}
