/*
 * Captures log lines to check their text, their count and the listener. Control characters must
 * come out escaped so that an event can't spread over several lines, and threads log at the same
 * time without losing any.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/core/Log.h"

TEST(LogTest, AnEventStaysOneLine) {
    LogCapture log;
    // Without arguments the text is not treated as a format, so its braces stay.
    Log::Info("[Shop] 100% of {prices}");
    // The bytes c2 9b are the control character U+009B, which is escaped as well, while the
    // letters of the next message stay.
    Log::Error("[Cloud] answer {}: {}", 5, "a\r\n\tb\x1b[2J\xc2\x9b");
    Log::Warning("[Map] Größe 日本");
    const auto lines = log.Lines();
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[0].text, "[Shop] 100% of {prices}");
    EXPECT_EQ(lines[1].text, "[Cloud] answer 5: a\\r\\n\\tb\\x1b[2J\\x9b");
    EXPECT_EQ(lines[2].text, "[Map] Größe 日本");
    EXPECT_EQ(log.Count(Log::Level::Error), 1);
    EXPECT_TRUE(log.Contains("answer 5"));
    EXPECT_FALSE(log.Contains("answer 6"));
}

TEST(LogTest, TheListenerHearsEveryThreadAndMayLogItself) {
    LogCapture log;
    int heard = 0;
    Log::SetListener([&heard](Log::Level, std::string_view) {
        ++heard;
        // A line logged by the listener does not reach the listener again, or this would have no
        // end.
        Log::Info("[Listener] heard it");
    });
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i) {
        threads.emplace_back([] {
            for (int n = 0; n < 100; ++n) Log::Info("[Worker] {}", n);
        });
    }
    for (std::thread& thread : threads) thread.join();
    Log::SetListener({});
    Log::Info("[Main] nobody listens");
    EXPECT_EQ(heard, 400);
    // 400 lines come from the workers, 400 from the listener and one from the end. The plain
    // counter heard can reach exactly 400 because the calls of the listener do not overlap.
    EXPECT_EQ(log.Lines().size(), 801u);
}
