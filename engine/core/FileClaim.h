#pragma once

#include <cstdint>

#include "engine/core/Files.h"

// Keeps certain files to one program at a time, so that a second one doesn't write its older ones over them. The system
// takes the claim back when the program ends, even when it is killed.
class FileClaim {
  public:
    // `mark` is an empty file that stands for the others. It stays when the claim is gone.
    explicit FileClaim(Files::Path mark);
    ~FileClaim();
    FileClaim(const FileClaim&) = delete;
    FileClaim& operator=(const FileClaim&) = delete;

    // Whether another program had it already. Where nothing can be claimed, nobody ever had.
    bool IsElsewhere() const { return isElsewhere_; }
    // Whether it still holds. A folder that was moved away and copied back has another mark: this one is claimed, too,
    // unless another program has been quicker.
    bool Holds();
    // The same of all claims that this program has.
    static bool AreAllHeld();

    // A number from 1 on that this program tells those who come later, and that of the program which had the claim:
    // 0 until it has told one. Nothing is written down, so what is heard is never out of date.
    void Tell(int32_t number) const;
    int32_t Heard() const;

    // Asks that program to show itself, and whether somebody has asked this one since the last question.
    void CallOther() const;
    static bool WasCalled();

  private:
    Files::Path mark_;
    int file_;
    bool isElsewhere_;
};
