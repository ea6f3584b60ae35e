#pragma once

class SaveData;

// A record that belongs to one game and may look at the rest of it or tell it what happened. Without a game it only
// keeps its own figures. Taking over another record's content doesn't change where it belongs.
class PartOfGame {
  public:
    void BelongTo(SaveData& game) { game_ = &game; }

  protected:
    PartOfGame() = default;
    PartOfGame(const PartOfGame&) {}
    PartOfGame& operator=(const PartOfGame&) { return *this; }
    ~PartOfGame() = default;

    SaveData* game_ = nullptr;
};
