#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// The scene that shows every element of the engine, page by page: the place to look at them, and what tours press, drag
// and read. Its layouts lie in content/gallery, its pictures and sounds are made by the program itself.
class Gallery : public Registered<Gallery> {
  public:
    static void Declare(Fields<Gallery>& fields);
    // Registers the classes of its pages.
    static void Register();
    // Builds the scene's objects; false when the layout is missing.
    static bool Build();

    void Show(const std::string& page);

    void Created() override;
    void Update() override;
    void Destroyed() override;

  private:
    void Choose(int step);
    void FitSafeArea();

    Ref<Object> inside_;  // keeps clear of the screen's covered edges
    Ref<Object> tabs_;    // one button a page, named like it
    Ref<Object> page_;
    std::string shown_;
    int screenChange_ = -1;
};
