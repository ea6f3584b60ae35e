/*
 * Checks that a confirmation has a key sign on a desktop but not on the platform the fixture
 * starts with.
 */
#include "FullPacks.h"
#include "UIConfirmation.h"

using KeySignTest = FullPacks;

TEST_F(KeySignTest, OnlyDesktopsNameTheirKeys) {
    EXPECT_EQ(Spawn<UIConfirmation>("ui-confirmation").Owner().FindDeep("key-sign"), nullptr);
    Configuration::PLATFORM = "standalone-win";
    EXPECT_NE(Spawn<UIConfirmation>("ui-confirmation").Owner().FindDeep("key-sign"), nullptr);
}
