/*
 * Opens the voucher screen with no save loaded and confirms its result, which must lead to a
 * single title screen and must not create a save on the way.
 */
#include "game/foundation/assets/GameLayouts.h"
#include "game/frontend/ManagerTitle.h"
#include "game/online/screens/UIVoucher.h"
#include "tests/game/FullPacks.h"

using UIVoucherTest = FullPacks;

TEST_F(UIVoucherTest, WithoutAGameItOnlyLeadsToTheTitle) {
    World::SetSceneBuilder(GameLayouts::BuildScene);
    auto& desk = Spawn<UIVoucher>("ui-voucher");
    desk.Show(nullptr);
    Run(1);
    EXPECT_EQ(desk._currentState, UIVoucher::State::ResultPrompt);
    Press("ACTION");
    Run(1);
    EXPECT_EQ(World::Collect<ManagerTitle>(Object::Which::All).size(), 1);
    EXPECT_EQ(SaveData::current, nullptr);
}
