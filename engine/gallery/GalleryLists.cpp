/*
 * Fills a list of a thousand rows and a grid of 90 cells through callbacks that dress an object
 * for a given item. Clicks on them, and the buttons that scroll to either end, report in one
 * label.
 */
#include "engine/gallery/GalleryLists.h"

#include <fmt/format.h>

#include "engine/scene/Image.h"

namespace {

constexpr int Rows = 1000;
constexpr int Cells = 90;
constexpr Color Tints[] = {
    {1, 0.42f, 0.42f}, {1, 0.82f, 0.4f}, {0.43f, 0.86f, 0.55f}, {0.36f, 0.71f, 0.94f}, {0.69f, 0.49f, 0.94f}};

}  // namespace

void GalleryLists::Declare(Fields<GalleryLists>& fields) {
    fields("chosen", &GalleryLists::chosen_);
    fields("rows", &GalleryLists::rows_);
    fields("cells", &GalleryLists::cells_);
    fields("first", &GalleryLists::first_);
    fields("last", &GalleryLists::last_);
}

void GalleryLists::Created() {
    // Both callbacks are set before the counts, so they are in place when items come to be filled.
    rows_->OnFill([this](Object& row, int item) { Fill(row, item, "Row"); });
    cells_->OnFill([this](Object& cell, int item) {
        Fill(cell, item, "Gem");
        // The five tints repeat: item 7 gets the one at place 2.
        cell.Find("icon")->Get<Image>()->SetColor(Tints[item % std::size(Tints)]);
    });
    rows_->SetCount(Rows);
    cells_->SetCount(Cells);
    const auto scrollTo = [this](int row) {
        // The label changes only when the scroll reports that it is done. Rows count from 0 but
        // are shown from 1, so 999 reads as row 1000.
        rows_->ScrollTo(
            row, {.seconds = 0.5f, .done = [this, row] { chosen_->SetText(fmt::format("Here is row {}", row + 1)); }});
    };
    first_->OnClick([scrollTo] { scrollTo(0); });
    last_->OnClick([scrollTo] { scrollTo(Rows - 1); });
}

// Rows are used again for other items, so each fill replaces the click of the one before.
void GalleryLists::Fill(Object& row, int item, std::string_view what) {
    const std::string name = fmt::format("{} {}", what, item + 1);
    row.Find("label")->Get<Label>()->SetText(name);
    Button& button = *row.Get<Button>();
    button.ClearClicks();
    // The name is copied into the click, as the row may later show another item.
    button.OnClick([this, name] { chosen_->SetText(name + " it is"); });
}
