#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Bytes of a file or of a packed entry, shared by everyone who reads them. `owner` keeps the memory alive, be it a
// string, a mapped file or a pack.
struct Blob {
    std::string_view view;
    std::shared_ptr<const void> owner;

    explicit operator bool() const { return owner != nullptr; }
    size_t Size() const { return view.size(); }
    std::span<const uint8_t> Span() const { return {reinterpret_cast<const uint8_t*>(view.data()), view.size()}; }

    static Blob Of(std::string bytes) {
        auto kept = std::make_shared<const std::string>(std::move(bytes));
        return {*kept, kept};
    }
};

// Appends little-endian values to a buffer.
class ByteWriter {
  public:
    void Byte(uint8_t value) { bytes_.push_back(static_cast<char>(value)); }
    void Int(int32_t value);
    void Float(float value);
    void Raw(std::string_view bytes) { bytes_.append(bytes); }
    const std::string& Bytes() const { return bytes_; }
    std::string Take() { return std::move(bytes_); }

  private:
    std::string bytes_;
};

// Reads little-endian values. Past the end every read gives 0 and Failed() stays true, so a caller may test once.
class ByteReader {
  public:
    explicit ByteReader(std::string_view bytes) : bytes_(bytes) {}
    uint8_t Byte();
    int32_t Int();
    float Float();
    std::string_view Raw(size_t count);
    size_t Left() const { return bytes_.size() - at_; }
    bool Failed() const { return failed_; }

  private:
    std::string_view bytes_;
    size_t at_ = 0;
    bool failed_ = false;
};
