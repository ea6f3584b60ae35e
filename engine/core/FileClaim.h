#pragma once

#include "engine/core/Files.h"

// Keeps certain files to one program at a time, so that a second one doesn't write its older ones over them. The system
// takes the claim back when the program ends, even when it is killed.
class FileClaim {
  public:
    // `mark` is an empty file that stands for the others. It stays when the claim is gone.
    explicit FileClaim(const Files::Path& mark);
    ~FileClaim();
    FileClaim(const FileClaim&) = delete;
    FileClaim& operator=(const FileClaim&) = delete;

    // Whether another program had it already. Where nothing can be claimed, nobody ever had.
    bool IsElsewhere() const { return isElsewhere_; }

    // Asks that program to show itself, and whether somebody has asked this one since the last question.
    void CallOther() const;
    static bool WasCalled();

  private:
    int file_;
    bool isElsewhere_ = false;
};
