#pragma once

#include <string>

#include "engine/text/Label.h"

// Keeps its object's label at one line of a string file, in the language of the moment.
class LocalizedLabel : public Registered<LocalizedLabel> {
  public:
    static void Declare(Fields<LocalizedLabel>& fields);

    std::string targetFile;
    int32_t targetLine = 0;
    // To be called after a change of these two. Without a file or line the label keeps its text.
    void RefreshLocalization();

    void Created() override;
    void Enabled() override { Update(); }  // it may have been hidden during a change
    void Update() override;

  private:
    int32_t knownUpdateFlag_ = -1;
};
