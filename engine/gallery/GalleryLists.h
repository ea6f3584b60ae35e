#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/ListView.h"
#include "engine/text/Label.h"

// The gallery's page of lists: a thousand rows and a grid, of which only the visible ones exist.
class GalleryLists : public Registered<GalleryLists> {
  public:
    static void Declare(Fields<GalleryLists>& fields);
    void Created() override;

  private:
    void Fill(Object& row, int item, std::string_view what);

    Ref<Label> chosen_;
    Ref<ListView> rows_, cells_;
    Ref<Button> first_, last_;
};
