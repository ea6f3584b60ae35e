/*
 * Shows the screens for purchases, boxes, rewards, rating, sign-in and vouchers. Most go through
 * SpawnControlled, which spawns the template and has the stage pass its control on to the screen;
 * the caller then calls Show with a callback that reports the closing to the stage. The voucher is
 * only spawned and shown, with the current save.
 */
#include "game/online/screens/UILumoboxes.h"
#include "game/online/screens/UIPlayFabAuthenticator.h"
#include "game/online/screens/UIPremium.h"
#include "game/online/screens/UIRating.h"
#include "game/online/screens/UIRewardsCollection.h"
#include "game/online/screens/UIVoucher.h"
#include "game/save/SaveData.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

// A screen that gets the input for as long as it is there.
template <class T>
T& SpawnControlled(Showcase& stage, std::string_view prefab) {
    // The control is set before the caller has shown the screen, so a screen can get UpdateControl
    // as soon as it is spawned.
    const Ref<T> screen = UIPrefabLoader::Spawn<T>(prefab, &stage.Stage());
    stage.SetControl([screen] {
        // The stage keeps this control when the screen has closed, so the screen is checked on
        // each run.
        if (screen) screen->UpdateControl();
    });
    return *screen;
}

void ShowPremiumShop(Showcase& stage, PremiumShopCategory category) {
    SpawnControlled<UIPremium>(stage, "ui-premium")
        .Show(
            nullptr, [&stage] { stage.Report("closed"); }, category);
}

void ShowBoxes(Showcase& stage) {
    SpawnControlled<UILumoboxes>(stage, "ui-lumoboxes").Show(nullptr, [&stage] { stage.Report("closed"); });
}

void ShowRewards(Showcase& stage) {
    // What the callback is told makes no difference: either value is reported as closed.
    SpawnControlled<UIRewardsCollection>(stage, "ui-rewards-collection")
        .Show([&stage](bool) { stage.Report("closed"); }, UIRewardsCollection::Mode::Tutorial);
}

void ShowRating(Showcase& stage) {
    SpawnControlled<UIRating>(stage, "ui-rating").Show([&stage] { stage.Report("closed"); });
}

void ShowSignIn(Showcase& stage) {
    SpawnControlled<UIPlayFabAuthenticator>(stage, "ui-playfab-authenticator").Show("", [&stage](bool) {
        stage.Report("closed");
    });
}

void ShowVoucher(Showcase& stage) {
    // No control and no callback here, so the stage neither drives the voucher nor hears of its
    // end.
    UIPrefabLoader::Spawn<UIVoucher>("ui-voucher", &stage.Stage())->Show(SaveData::current);
}

}  // namespace

void Samples::AddOnline() {
    // Both premium samples use the same template and differ only in the category the shop opens
    // with.
    Showcase::Add("ui-premium", [](Showcase& stage) { ShowPremiumShop(stage, PremiumShopCategory::NONE); });
    Showcase::Add("ui-premium/boxes", [](Showcase& stage) { ShowPremiumShop(stage, PremiumShopCategory::BOXES); });
    Showcase::Add("ui-lumoboxes", ShowBoxes);
    Showcase::Add("ui-rewards-collection", ShowRewards);
    Showcase::Add("ui-rating", ShowRating);
    Showcase::Add("ui-playfab-authenticator", ShowSignIn);
    Showcase::Add("ui-voucher", ShowVoucher);
}
