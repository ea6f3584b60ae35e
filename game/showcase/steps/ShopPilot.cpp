/*
 * Buys a list of wishes at an open shop by looking at its state again and again and making one
 * move for it. Browsing leads to the first wish's category and row, then the amount is raised and
 * the purchase confirmed, after which browsing starts over. Wishes are dropped only while
 * browsing, once they are met or nothing can be afforded. With none left, the pilot goes back
 * until the shop is no longer shown.
 */
#include "game/showcase/steps/ShopPilot.h"

#include <algorithm>

#include "engine/app/Gestures.h"
#include "engine/app/ScreenReader.h"
#include "engine/app/Tour.h"
#include "engine/core/Time.h"
#include "game/menus/shops/UIShop.h"
#include "game/save/SaveData.h"
#include "game/showcase/steps/PilotHands.h"
#include "game/ui/UIConfirmation.h"

namespace {

using namespace PilotHands;
using Wish = ShopPilot::Wish;

constexpr double LongestShopping = 300, DragSeconds = 1;

// The wish names the stock to reach, not the number to buy: with a stock of 5 and 3 in the bag, 2
// are lacking. Zero or less means that it is met.
int32_t Lacking(const Wish& wish) {
    return wish.stock - SaveData::current->inventory.GetQuantity(wish.item);
}

// Rounded down: 100 coins at a price of 30 buy 3. A price of 0 is counted as 1, which avoids a
// division by zero.
int32_t Affordable(const MyListItemModel& row) {
    return SaveData::current->wallet.coins / std::max(row.displayPrice, 1);
}

// A tap picks a row at once, so one that is out of sight is dragged in first.
Routine TapRow(const OSAUIShop& list, int32_t index) {
    const auto* first = list.VisibleViews(0);
    // While the list has no views or still moves, a tap could miss its row, so the pilot waits.
    if (first == nullptr || Tween::IsRunning(list)) return Pass();
    if (const auto* views = list.ViewsOf(index)) return Use(*views->root);
    const Vec2 middle = ScreenReader::MiddleOf(list.Owner()), top = ScreenReader::MiddleOf(*first->root);
    // For a row further down the finger moves from the middle up to the first visible row, which
    // pulls later rows into sight; for an earlier one it moves the other way. One drag may not be
    // enough, and the next call then drags again.
    return index > first->ItemIndex ? Gestures::Drag(middle, top, DragSeconds)
                                    : Gestures::Drag(top, middle, DragSeconds);
}

// Takes a wish off the list when it is met or too dear.
Routine Browse(const UIShop& shop, std::vector<Wish>& wishes) {
    std::erase_if(wishes, [](const Wish& wish) { return Lacking(wish) <= 0; });
    if (wishes.empty()) return GoBack();
    const DatabaseItems::Entry* item = wishes.front().item;
    if (shop.categories->GetCategory() != item->category) {
        const auto& names = WidgetCategoriesItems::categoryNames;
        const auto place = static_cast<size_t>(std::ranges::find(names, item->category) - names.begin());
        // By touch this taps the right category at once. With buttons it is one press towards the
        // next category, repeated by later calls until the right one is open.
        return Use(*shop.categories->buttons.at(place), "SHOULDER-RIGHT");
    }
    const auto& rows = shop.osa_items->Data;
    const auto row = std::ranges::find(rows, item, [](const MyListItemModel& it) { return it.product->data; });
    if (row == rows.end()) throw TourFailure("this shop sells no " + item->id);
    if (Affordable(*row) == 0) {
        // Dropping the wish lets the next call go on with the one after it.
        wishes.erase(wishes.begin());
        return Pass();
    }
    const auto index = static_cast<int32_t>(row - rows.begin());
    if (IsByTouch()) return TapRow(*shop.osa_items, index);
    return shop.cursorIndex == index ? Press(ConfirmButton()) : MoveCursor(shop.cursorIndex, index, 1);
}

Routine ChooseAmount(const UIShop& shop, const Wish& wish) {
    if (shop.productToBuy->data != wish.item) return GoBack();
    // If 5 are lacking and the coins reach for 3, the aim is 3. Starting from 1, two calls raise
    // the amount by one each and the third one buys.
    const int32_t amount = std::min(Lacking(wish), Affordable(shop.osa_items->Data[shop.cursorIndex]));
    return shop.amountToBuy < amount ? Use(*shop.mobileQuantityRight, "DPAD-RIGHT") : Use(*shop.mobilePurchaseButton);
}

Routine Move(const UIShop& shop, std::vector<Wish>& wishes) {
    if (const auto* dialog = Shown<UIConfirmation>()) return Agree(*dialog);
    switch (shop.currentState) {
        case UIShop::State::BrowsingItems:
            return Browse(shop, wishes);
        case UIShop::State::ChoosingAmount:
            return ChooseAmount(shop, wishes.front());
        case UIShop::State::ConfirmingPurchase:
            return Use(*shop.confirmYes);
        default:
            return Pass();
    }
}

}  // namespace

Routine ShopPilot::Buy(std::vector<Wish> wishes) {
    const double end = Time::Now() + LongestShopping;
    // The shop is looked up anew in each round, since a move may have closed it. That is also the
    // way out of the loop; the deadline of 300 seconds catches a shop that never closes.
    while (const UIShop* shop = Shown<UIShop>()) {
        if (Time::Now() > end) throw TourFailure("the shopping doesn't end; " + ScreenReader::Describe());
        Routine move = Move(*shop, wishes);
        co_await move;
    }
}
