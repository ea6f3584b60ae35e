#pragma once

class ContentSource;
class NameBook;

// Looks through the codes that lumoran-service knows, which would otherwise be tried by players first.
class VoucherCheck {
  public:
    static void Run(ContentSource& source, NameBook& names);
};
