#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// One line of an event's little language: a verb and what it is about, parted by commas. Fields count from 1; a missing
// one reads as nothing.
class VerbLine {
  public:
    explicit VerbLine(std::string_view line);
    // All lines of a text that say anything, in lower case.
    static std::vector<VerbLine> ReadAll(std::string_view text);

    const std::string& Verb() const { return fields_[0]; }
    size_t Count() const { return fields_.size(); }  // with the verb
    bool Has(size_t field) const { return field < fields_.size(); }
    const std::string& Text(size_t field) const;
    std::optional<int32_t> Int(size_t field) const;
    std::optional<float> Float(size_t field) const;
    // The whole numbers from a field on; whatever is none is left out.
    std::vector<int32_t> IntsFrom(size_t field) const;
    // What stands from a field on, as a line of its own.
    VerbLine From(size_t field) const;
    std::string AsWritten() const;

  private:
    std::vector<std::string> fields_;
};
