/*
 * Scrolls the credits by moving one tall container upwards, while Update builds and removes the
 * rows of the species parade as they come near the screen and leave it. Perform starts a roll
 * through ShowPartial or ShowFull, which differ in pace and in how long Roll holds the script. The
 * roll, the release of the script and the closing fade are separate timers under one id, so Kill
 * can stop them together.
 */
#include "game/menus/story/UICredits.h"

#include <algorithm>

#include "game/data/DatabaseMonsters.h"
#include "game/foundation/assets/Cache.h"
#include "game/save/SaveData.h"

namespace {

constexpr float Length = 21500;
constexpr double QuickSeconds = 190, SlowSeconds = 360, FadeInSeconds = 1, FadeOutSeconds = 2.5;
constexpr size_t InARow = 7;
constexpr float ParadeLength = 12490, ParadeSpacing = 230, GuestSize = 190;
constexpr float OutOfSight = 900;  // from the middle of any screen

// Rounds up, so that an incomplete last row counts: 15 species give (15 + 6) / 7 = 3 rows.
size_t CountRows() {
    return (DatabaseMonsters::data.size() + InARow - 1) / InARow;
}

// Spreads the rows evenly over the parade's length, downwards from 0: of 10 rows, row 5 lies at
// -6245. There must be at least one row, which Update checks before it asks.
float HeightOfRow(size_t row) {
    return -ParadeLength * static_cast<float>(row) / static_cast<float>(CountRows());
}

}  // namespace

void UICredits::Declare(Fields<UICredits>& fields) {
    fields("container", &UICredits::container);
    fields("parade", &UICredits::parade);
    fields("maleImages", &UICredits::maleImages);
    fields("femaleSprites", &UICredits::femaleSprites);
}

void UICredits::Perform(const VerbLine& line) {
    constexpr float UsualSeconds = 6;
    if (line.Text(1) == "showpartial") ShowPartial(line.Float(2).value_or(UsualSeconds));
    if (line.Text(1) == "showfull") ShowFull();
    if (line.Text(1) == "kill") Kill();
}

void UICredits::Started() {
    StoryScene::Started();
    if (!SaveData::current || SaveData::current->IsPlayerMale()) return;
    // The two lists are matched by position; what the longer one has in excess is left alone.
    for (size_t i = 0; i < std::min(maleImages.size(), femaleSprites.size()); ++i)
        maleImages[i]->SetSprite(femaleSprites[i]);
}

void UICredits::Update() {
    const float top = container->Rect().Position().y + parade->Rect().Position().y;
    // Adds at most one row a frame, once its place has come within 900 below the middle. The count
    // is compared first, as HeightOfRow divides by it.
    if (paradeRows_ < CountRows() && top + HeightOfRow(paradeRows_) > -OutOfSight) AddParadeRow();
    // Rows are added from top to bottom, so the first child is the highest one and the first to
    // leave.
    Object* first = parade->Child(0);
    if (first != nullptr && top + first->Rect().Position().y > OutOfSight) first->DetachAndDestroy();
}

void UICredits::AddParadeRow() {
    const auto& species = DatabaseMonsters::data;
    // Update calls this only while rows remain, so the subtraction can't wrap around. With 15
    // species, row 2 starts at 14 and gets one guest.
    const size_t first = paradeRows_ * InARow, count = std::min(InARow, species.size() - first);
    Object& row = Object::Create("row", parade.Get());
    row.Rect().SetY(HeightOfRow(paradeRows_++));
    for (size_t i = 0; i < count; ++i) {
        const SpritePtr preview = Cache::GetPreview(*species[first + i]);
        // A species without a preview leaves a gap, because the others take their places from i.
        if (preview == nullptr) continue;
        Object& guest = Object::Create("guest", &row);
        guest.Rect().SetSize({GuestSize, GuestSize});
        // Centres the row on 0: seven guests run from -690 to 690, two stand at -115 and 115.
        guest.Rect().SetX((static_cast<float>(i) - static_cast<float>(count - 1) / 2) * ParadeSpacing);
        guest.Add<Image>().SetSprite(preview);
    }
}

void UICredits::ShowPartial(float seconds) {
    Roll(QuickSeconds, seconds);
}

void UICredits::ShowFull() {
    Roll(SlowSeconds, SlowSeconds);
}

void UICredits::Roll(double seconds, double holdSeconds) {
    blockingEventProgress = true;
    Uncover(Black, FadeInSeconds);
    Tween::MoveY(*container, Length, seconds).SetEase(Ease::Linear).SetId(*this);
    Tween::After(*this, holdSeconds, [this] { blockingEventProgress = false; }).SetId(*this);
    // They go dark instead of breaking off.
    const double untilDusk = std::max(holdSeconds - FadeOutSeconds, FadeInSeconds);
    // Held for 6 seconds, it begins to darken at 3.5 and is dark as the script goes on. For a very
    // short hold the fade-in is allowed to finish first: 2 seconds give max(-0.5, 1) = 1.
    Tween::After(*this, untilDusk, [this] { Cover(Black, FadeOutSeconds); }).SetId(*this);
}

void UICredits::Kill() {
    Tween::Kill(*this);
    Dissolve();
    StoryScene::Kill();
}
