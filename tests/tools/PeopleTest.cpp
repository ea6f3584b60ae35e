#include <gtest/gtest.h>

#include <algorithm>

#include "tests/tools/SourceContent.h"
#include "tools/people/PeopleBook.h"
#include "tools/people/PersonPicture.h"

// Some heroes wear hats and tails of hair that are half as tall as they are themselves.
TEST(People, WhoLeapsForJoyKeepsHisHatInThePicture) {
    const std::vector<PersonPose> leap = PersonMotions::Victory().frames;
    const auto highest = std::ranges::max_element(leap, {}, &PersonPose::lift);
    const PeopleBook people(Content);
    ASSERT_TRUE(people.Find("_avatars/female-0024"));
    for (const PeopleBook::Person& person : people.All()) {
        if (!person.body.starts_with(PeopleBook::Avatars)) continue;
        EXPECT_FALSE(PersonPicture::Take(person.Look(), *highest, "down", 1).ReachesTop()) << person.body;
    }
}
