#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/interface/LayoutValue.h"

// The parameters that hold in one file or fragment, and in every turn of a repetition inside it.
class LayoutScope {
  public:
    // `missing` takes the names that were asked for in vain. Without an outer scope nothing from outside is seen.
    LayoutScope(std::string source, std::vector<std::string>& missing, const LayoutScope* outer = nullptr)
        : source_(std::move(source)), missing_(&missing), outer_(outer) {}

    const std::string& Source() const { return source_; }
    void Set(std::string_view name, LayoutValue value);
    LayoutValue Number(int number) const;
    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    // Whether a text may hold parameters at all.
    bool HasParameters() const { return !values_.empty() || (outer_ != nullptr && outer_->HasParameters()); }

    // The name in a text that is nothing but "{name}"; empty for any other text.
    static std::string_view NameIn(std::string_view text);
    LayoutValue Value(std::string_view name) const;
    std::string PutIn(std::string_view text) const;

  private:
    const LayoutValue* Find(std::string_view name) const;
    const LayoutValue* FindOrMiss(std::string_view name) const;

    std::string source_;
    std::vector<std::string>* missing_;
    const LayoutScope* outer_;
    std::vector<std::pair<std::string, LayoutValue>> values_;
};
