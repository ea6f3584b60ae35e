/*
 * Drives the scheduler frame by frame and compares a trace of what the scripts asked for. The
 * scheduler calls RecordingHost for commands, for verb lines and to find scripts that begin by
 * themselves, and the host appends to one string, which Frames returns and empties. "(1 a 1) " is
 * script 1 that starts, plays the sound a and ends. The scripts go through the real reader, so its
 * rules show in the traces too.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "game/map/script/EventInterpreter.h"
#include "game/map/script/EventScheduler.h"
#include "game/map/script/EventScriptReader.h"
#include "game/map/script/ScriptCast.h"

namespace {

// A world without a map: it writes down what scripts want.
class RecordingHost : public ScriptHost {
  public:
    bool GetSwitch(int32_t id) const override { return switches.contains(id); }
    void Perform(const EventCommand& command, ScriptRun& run) override {
        if (const auto* sound = std::get_if<EventCommand::PlaySound>(&command.what)) trace += sound->file + " ";
        if (std::holds_alternative<EventCommand::ShowChoices>(command.what)) isAsking = true;
        if (std::holds_alternative<EventCommand::ControlSwitches>(command.what)) {
            trace += "pages ";
            // The drop comes before Wake, so that the scheduler is free when it looks for the next
            // script. A run that isn't the current one leaves the current one alone.
            if (scheduler != nullptr && scheduler->IsCurrent(run)) scheduler->Drop();
            if (scheduler != nullptr) scheduler->Wake();
        }
    }
    After Perform(const VerbLine& line, ScriptRun& run) override {
        trace += line.Verb() + " ";
        if (line.Verb() == "wait") {
            // Ends the whole native call: later lines are skipped, and the next command waits out
            // the pause. A flash pauses too, but lets the lines after it run.
            run.Pause(*line.Float(1));
            return After::NextCommand;
        }
        if (line.Verb() == "flash") run.Pause(0.25f);
        if (line.Verb() != "execute") return After::NextLine;
        // The other script is only queued here; EndOfScript then makes room for it.
        scheduler->Queue(others[*line.Int(1)]);
        return After::EndOfScript;
    }
    bool IsWaitingForPlayer() const override { return isAsking; }
    // The inner exchange runs first: next is handed out, afterNext moves up and its own place is
    // emptied. So each script is given out once, and a third call returns null.
    ScriptRunPtr FindAutomatic() override { return std::exchange(next, std::exchange(afterNext, nullptr)); }
    ScriptRunPtr FindWatcher() override { return std::exchange(watcher, nullptr); }
    bool CanStart(const ScriptRun&) const override { return true; }
    void HasStarted(ScriptRun& run) override { trace += fmt::format("({} ", run.entityID); }
    void HasTakenOver() override { trace += "... "; }
    void HasEnded(ScriptRun& run) override { trace += fmt::format("{}) ", run.entityID); }

    std::string trace;
    std::set<int32_t> switches;
    bool isAsking = false;
    ScriptRunPtr next, afterNext, watcher;
    std::map<int32_t, ScriptRunPtr> others;
    EventScheduler* scheduler = nullptr;
};

// Takes command objects joined by commas, without brackets around them. The id belongs to the run
// and is independent of the event "1" in the JSON. What the reader finds fault with is thrown
// away.
ScriptRunPtr Script(int32_t id, const std::string& commands) {
    std::vector<std::string> findings;
    const Json events = Json::Parse(R"({"1": {"PAGES": [{"COMMANDS": [)" + commands + "]}]}}", "script");
    auto run = std::make_shared<ScriptRun>(id);
    run->SetCommands(EventScriptReader(findings).ReadAll(events)[0].pages[0].commands);
    return run;
}

// The reader drops the ending, so a.wav appears in the trace as a.
std::string Sound(const std::string& name) {
    return fmt::format(R"({{"TYPE": "PLAY-SFX", "FILE": "{}.wav"}})", name);
}

}  // namespace

class EventSchedulerTest : public testing::Test {
  protected:
    EventSchedulerTest() { host.scheduler = &scheduler; }
    // A count of 0 updates nothing and shows what Start has already done. The step of 0.125 is
    // exact in binary, so two frames make 0.25 and four make 0.5 without rounding.
    std::string Frames(int count, float seconds = 0.125f) {
        for (int i = 0; i < count; ++i) scheduler.Update(seconds);
        return std::exchange(host.trace, "");
    }
    // Declared before the scheduler, which is built with a reference to it.
    RecordingHost host;
    EventScheduler scheduler{host};
};

TEST_F(EventSchedulerTest, OneCommandAFrame) {
    scheduler.Start(Script(4, Sound("a") + "," + Sound("b") + R"(,{"TYPE": "DELAY", "DURATION": 0.5},)" + Sound("c")));
    EXPECT_EQ(Frames(0), "(4 a ");  // begins in the frame that asks for it
    EXPECT_EQ(Frames(1), "b ");
    EXPECT_EQ(Frames(5), "");  // the pause begins, and four frames wait
    EXPECT_EQ(Frames(1), "c ");
    EXPECT_EQ(Frames(1), "4) ");
    EXPECT_FALSE(scheduler.IsRunning());
}

TEST_F(EventSchedulerTest, BranchesAndBlocksGoOnAtOnce) {
    const std::string branch =
        R"({"TYPE": "CONDITIONAL-BRANCH", "CONDITIONS": [{"TYPE": "SWITCH", "ID": 5, "VALUE": true}],
        "ELSE": true, "TRUE-ACTIONS": [)" +
        Sound("yes") + R"(], "FALSE-ACTIONS": [{"TYPE": "COMMAND-BLOCK", "ACTIONS": [)" + Sound("no") + "]}]}";
    const auto script = Script(1, branch);
    scheduler.Start(script);
    EXPECT_EQ(Frames(0), "(1 no ");
    EXPECT_EQ(Frames(1), "");  // leaves both lists
    EXPECT_EQ(Frames(1), "1) ");
    host.switches.insert(5);
    // A script that has ended can be started again and begins at the top.
    scheduler.Start(script);
    EXPECT_EQ(Frames(3), "(1 yes 1) ");
}

TEST_F(EventSchedulerTest, VerbsRunTogetherUntilOneTakesTime) {
    scheduler.Start(
        Script(1, R"({"TYPE": "NATIVE-CALL", "TEXT": "Mini,Oswin\n\n face \nwait,0.25\nnever"},)" + Sound("a")));
    // Verbs are put in lower case but not trimmed, hence the double spaces around face. The empty
    // line is left out.
    EXPECT_EQ(Frames(0), "(1 mini  face  wait ");
    EXPECT_EQ(Frames(2), "");
    EXPECT_EQ(Frames(1), "a ");
    // Lets script 1 end and throws away its trace.
    Frames(1);
    // The other lines don't wait for such a pause, but the next command does.
    scheduler.Start(Script(2, R"({"TYPE": "NATIVE-CALL", "TEXT": "flash\nmini"},)" + Sound("a")));
    EXPECT_EQ(Frames(0), "(2 flash mini ");
    EXPECT_EQ(Frames(2), "");
    EXPECT_EQ(Frames(1), "a ");
}

TEST_F(EventSchedulerTest, AnswersLeadIntoTheirBranch) {
    scheduler.Start(Script(1, R"({"TYPE": "SHOW-CHOICES", "BRANCHES": [{"TEXT": "x>1", "ACTIONS": []},
        {"TEXT": "", "ACTIONS": []}, {"TEXT": "x>2", "ACTIONS": [)" +
                                  Sound("second") + "]}]}," + Sound("after")));
    EXPECT_EQ(Frames(5), "(1 ");
    host.isAsking = false;
    // A branch with an empty text doesn't count as an answer, so 1 means x>2, the third in the
    // list.
    scheduler.ChoiceSelected(1);
    EXPECT_EQ(Frames(0), "second ");  // without a frame between
    EXPECT_EQ(Frames(2), "after 1) ");
    // The script is over, and a late answer does nothing.
    scheduler.ChoiceSelected(0);
    EXPECT_EQ(Frames(1), "");
}

TEST_F(EventSchedulerTest, OneEventStartsAnother) {
    host.others[2] = Script(2, Sound("two"));
    scheduler.Start(Script(
        1,
        R"({"TYPE": "COMMAND-BLOCK", "ACTIONS": [{"TYPE": "NATIVE-CALL", "TEXT": "execute,2"}]},)" + Sound("never")));
    // The second script is announced before the first is reported as ended, but its sound waits
    // for the next frame.
    EXPECT_EQ(Frames(0), "(1 execute (2 1) ");
    EXPECT_EQ(Frames(2), "two 2) ");
}

// A new page ends the running script, and whoever begins by himself then does so in the same frame.
TEST_F(EventSchedulerTest, ChangedPagesEndAScriptAndWakeTheNext) {
    host.next = Script(1, R"({"TYPE": "CONTROL-SWITCHES", "ID": 1, "VALUE": true, "REFRESH": true},)" + Sound("never"));
    const ScriptRunPtr first = host.next;
    // A dropped script isn't reported as ended, so no "1) " follows.
    EXPECT_EQ(Frames(1), "(1 pages ");
    host.next = Script(2, Sound("two"));
    EXPECT_EQ(Frames(1), "(2 two ... ");
    // Only the test still holds the run; neither the host nor the scheduler keeps it alive.
    EXPECT_EQ(first.use_count(), 1);
}

TEST_F(EventSchedulerTest, AutomaticPagesThatEndAtOnceLeaveTheFrameToWhoeverSeesTheHero) {
    const auto automatic = Script(1, R"({"TYPE": "NATIVE-CALL", "TEXT": "face"})");
    host.next = automatic;
    host.afterNext = Script(4, R"({"TYPE": "NATIVE-CALL", "TEXT": "dusk"})");
    host.watcher = Script(2, Sound("seen"));
    // Scripts 1 and 4 are over at once, so no dots are written for them. Script 3 below is still
    // running after its sound, and there the dots appear and the watcher has to wait.
    EXPECT_EQ(Frames(2), "(1 face 1) (4 dusk 4) (2 seen 2) ");
    host.next = Script(3, Sound("a"));
    host.watcher = automatic;
    EXPECT_EQ(Frames(1), "(3 a ... ");
    EXPECT_EQ(Frames(2), "3) (1 face 1) ");
}

TEST_F(EventSchedulerTest, WaitsForThoseWhoWalk) {
    const ScriptRunPtr script = Script(1, Sound("a") + "," + Sound("b"));
    scheduler.Start(script);
    script->waitingForMovementCompletion = true;
    EXPECT_EQ(Frames(9), "(1 a ");
    script->waitingForMovementCompletion = false;
    EXPECT_EQ(Frames(1), "b ");
}

TEST(ScriptCastTest, KnowsWhoTakesPartWhicheverWayItGoes) {
    const ScriptCast cast(Script(1, R"({"TYPE": "SHOW-MESSAGE", "NAME": "Zurov", "MESSAGE": "x>1"},
        {"TYPE": "CONDITIONAL-BRANCH", "CONDITIONS": [], "ELSE": true, "TRUE-ACTIONS": [],
         "FALSE-ACTIONS": [{"TYPE": "COMMAND-BLOCK", "ACTIONS": [{"TYPE": "EVENT-POSITION", "TARGET": 7}]}]},
        {"TYPE": "SHOW-CHOICES", "BRANCHES": [{"TEXT": "x>1", "ACTIONS": [{"TYPE": "KILL-EVENT", "TARGET": 8}]}]})")
                              ->Page());
    // Speakers are found in lower case, and events also in the lists nested inside branches,
    // blocks and answers.
    EXPECT_TRUE(cast.HasSpeaker("zurov"));
    EXPECT_TRUE(cast.HasEvent(7) && cast.HasEvent(8));
    EXPECT_FALSE(cast.HasEvent(9) || cast.HasSpeaker(""));
}
