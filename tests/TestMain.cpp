#include <gtest/gtest.h>

#include "engine/core/ScratchFolder.h"

// Test programs run side by side, so each keeps its temporary files, saves and settings to itself.
int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    const ScratchFolder scratch;
    if (scratch.Path().empty()) return 1;
    scratch.HoldAllTemporaryFiles();
    setenv("XDG_DATA_HOME", (scratch.Path() / "data").c_str(), 1);
    return RUN_ALL_TESTS();
}
