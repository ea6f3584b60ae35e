/*
 * Runs an empty Ref's use in a death test's child process and matches what it prints; builds with
 * sanitizers are only asked for the type's name.
 */
#include <gtest/gtest.h>

#include "engine/app/CrashReport.h"
#include "engine/scene/Object.h"

namespace {

void UseAnEmptyHandle() {
    CrashReport::Install();
    const Ref<Object> nothing;
    nothing->SetActive(false);
}

}  // namespace

TEST(CrashReportTest, AnEmptyHandleSaysItsTypeAndWhereItWasUsed) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
#ifdef HAS_SANITIZERS
    EXPECT_DEATH(UseAnEmptyHandle(), "Object");
#else
    EXPECT_DEATH(UseAnEmptyHandle(), "Object.*crashed.*CrashReportTest.cpp:");
#endif
}
