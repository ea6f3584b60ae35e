#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"

// Finds the views of a list's row by their paths:
//
//     void CollectViews(ViewCollector& views) { views("button/label", label); }
//
// Without a row it only notes the paths, so that the check of layouts can miss them.
class ViewCollector {
  public:
    explicit ViewCollector(const Object* row = nullptr) : row_(row) {}

    void operator()(std::string_view path, Ref<Object>& view) { view = Find(path); }
    template <class T>
    void operator()(std::string_view path, Ref<T>& view) {
        Object* object = Find(path);
        view = object != nullptr ? object->Get<T>() : nullptr;
    }
    // Rows may do without it.
    template <class T>
    void Optional(std::string_view path, Ref<T>& view) {
        if (row_ != nullptr) (*this)(path, view);
    }

    const std::vector<std::string>& Paths() const { return paths_; }

  private:
    Object* Find(std::string_view path) {
        if (row_ != nullptr) return row_->Find(path);
        paths_.emplace_back(path);
        return nullptr;
    }
    const Object* row_;
    std::vector<std::string> paths_;
};
