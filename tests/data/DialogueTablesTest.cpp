#include <gtest/gtest.h>

#include "game/data/DialogueTables.h"

// Names of faces begin or contain each other, so the order of the tables decides.
TEST(DialogueTablesTest, TheLastNameThatFitsPlacesAFace) {
    EXPECT_FLOAT_EQ(DialogueTables::GetScaleForFace("heroine_sad"), 1.2f);
    EXPECT_EQ(DialogueTables::GetDisplacementForFace("heroine_sad"), -80);
    EXPECT_FLOAT_EQ(DialogueTables::GetScaleForFace("somebody"), 1);

    EXPECT_EQ(DialogueTables::FindMini("tamers/lydia-angry").name, "lydia-angry");
    EXPECT_EQ(DialogueTables::FindMini("tamers/lydia-angry2").name, "lydia");
    EXPECT_FLOAT_EQ(DialogueTables::FindMini("oswin-happy").scale, DialogueTables::UsualMiniScale);
}
