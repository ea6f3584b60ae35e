#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

// A contact sheet: square cells of one size in rows, on a plain ground.
class Contact {
  public:
    Contact(int cell, int columns, int count);

    int Cell() const { return cell_; }
    // A picture that fills its cell; pixels multiplied by alpha.
    void Put(int index, const std::vector<uint32_t>& pixels);
    // A picture of any size, made smaller until it fits, in the middle of its cell.
    void PutFitted(int index, const std::vector<uint32_t>& pixels, int width, int height);
    bool Write(const std::filesystem::path& file);

  private:
    int cell_, columns_, width_, height_;
    std::vector<uint32_t> pixels_;
};
