#pragma once

#include "game/map/script/ScriptRun.h"

// The game as scripts see it. Whatever shows something or changes the world goes through here, so scripts also run
// where there is neither a map nor a picture.
class ScriptHost {
  public:
    virtual ~ScriptHost() = default;

    virtual bool GetSwitch(int32_t id) const = 0;
    // Everything but what steers the script itself.
    virtual void Perform(const EventCommand& command, ScriptRun& run) = 0;
    // What follows a line: the next one; the next command, in a later frame; nothing more of this script.
    enum class After { NextLine, NextCommand, EndOfScript };
    virtual After Perform(const VerbLine& line, ScriptRun& run) = 0;

    // Whether the player has to read or to answer first.
    virtual bool IsWaitingForPlayer() const = 0;
    // Who begins by himself now because his page says so, and else who does because he sees the hero. None for nobody.
    virtual ScriptRunPtr FindAutomatic() = 0;
    virtual ScriptRunPtr FindWatcher() = 0;
    virtual bool CanStart(const ScriptRun& run) const = 0;
    virtual void HasStarted(ScriptRun& run) = 0;
    // An automatic page takes longer than the frame in which it began.
    virtual void HasTakenOver() = 0;
    virtual void HasEnded(ScriptRun& run) = 0;
};
