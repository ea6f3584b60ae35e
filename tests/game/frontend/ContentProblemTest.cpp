/*
 * Takes the tables away, loads the items again and expects a notice that names them; confirming it
 * quits the game and leaves the callback for going on uncalled.
 */
#include "game/frontend/UIContentProblem.h"
#include "tests/game/FullPacks.h"

class ContentProblemTest : public FullPacks {};

TEST_F(ContentProblemTest, WithoutItsTablesTheGameSaysSoAndEnds) {
    EXPECT_FALSE(UIContentProblem::IsThere());
    Mount({});
    DatabaseItems::Initialize();
    ASSERT_TRUE(UIContentProblem::IsThere());
    bool goesOn = false;
    Object* notice = UIContentProblem::Show([&goesOn] { goesOn = true; });
    ASSERT_NE(notice, nullptr);
    Run(0.1);
    EXPECT_NE(notice->Get<UIContentProblem>()->message->GetText().find("items"), std::string::npos);
    Press("ACTION");
    EXPECT_TRUE(Screen::IsQuitting());
    EXPECT_FALSE(goesOn);
}
