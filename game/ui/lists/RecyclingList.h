#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/interface/ListView.h"
#include "game/ui/lists/ViewCollector.h"

// One visible row of a list, or cell of a grid. A list has a struct of its own that adds the views inside; it is made
// once for each row, and the row then shows one item after the other.
struct ViewsHolder {
    Ref<Object> root;
    int ItemIndex = -1;
};

// A list or grid of a screen with any number of entries. The owning screen fills `Data` with one model an entry and
// calls NotifyChanged; from then on the visible rows are filled from it, also while the player scrolls. A fill has to
// write everything that can differ, since the row has shown another entry before.
//
//     list->Data.clear();
//     for (...) list->Data.push_back({...});
//     list->NotifyChanged();
//
// To move its cursor the owner selects an entry, and scrolls it into the middle.
template <class Model, class Views>
class RecyclingList : public Component {
  public:
    using Item = Model;
    static void Declare(Fields<RecyclingList>& fields) {
        Views views;
        ViewCollector paths;
        views.CollectViews(paths);
        for (const std::string& path : paths.Paths()) fields.Child("item/" + path);
    }

    std::vector<Model> Data;
    void NotifyChanged() {
        if (List().Count() != static_cast<int>(Data.size())) return List().SetCount(static_cast<int>(Data.size()));
        List().Changed();
    }

    void AddItemsAt(int index, const std::vector<Model>& items) {
        Data.insert(Data.begin() + index, items.begin(), items.end());
        NotifyChanged();
    }
    void RemoveItemsFrom(int index, int count) {
        Data.erase(Data.begin() + index, Data.begin() + index + count);
        NotifyChanged();
    }
    void SetItems(std::vector<Model> items) {
        Data = std::move(items);
        NotifyChanged();
    }

    // Sets the flag on one item alone. Answers which, the nearest one that exists; -1 in an empty list.
    int Select(int item, bool Model::*flag = &Model::selected) {
        const int chosen = std::min(std::max(item, 0), static_cast<int>(Data.size()) - 1);
        for (size_t i = 0; i < Data.size(); ++i) Data[i].*flag = static_cast<int>(i) == chosen;
        NotifyChanged();
        return chosen;
    }
    void SelectNone() {
        for (Model& model : Data) model.selected = false;
        NotifyChanged();
    }

    // Half a second later that many blank models are appended.
    void RetrieveDataAndUpdate(int count) {
        Start([this, count] { return FetchMoreItemsFromDataSourceAndUpdate(count); });
    }

    // True after the first frame in which it was shown.
    bool IsInitialized() const { return List().IsReady(); }
    // The rows on the screen, in the order of their items.
    int VisibleCount() const { return List().VisibleCount(); }
    Views* VisibleViews(int index) const { return HolderOf(List().VisibleRow(index)); }
    Views* ViewsOf(int item) const { return HolderOf(List().RowOf(item)); }  // none when it is not visible

    // Into the middle of the view, smoothly. False for an entry that doesn't exist.
    bool ScrollTo(int item, ListView::Scroll scroll = {}) { return List().ScrollTo(item, std::move(scroll)); }
    ListView& List() const { return *Owner().template Get<ListView>(); }

    void Created() override {
        List().OnFill([this](Object& row, int item) {
            Views& views = CreateViewsHolder(row);
            views.ItemIndex = item;
            UpdateViewsHolder(views, Data[static_cast<size_t>(item)]);
        });
    }

  protected:
    // Writes the whole row.
    virtual void UpdateViewsHolder(Views& views, const Model& model) = 0;

  private:
    Routine FetchMoreItemsFromDataSourceAndUpdate(int count) {
        co_await Seconds(0.5);
        OnDataRetrieved(std::vector<Model>(static_cast<size_t>(count)));
    }
    void OnDataRetrieved(const std::vector<Model>& items) { AddItemsAt(static_cast<int>(Data.size()), items); }
    Views* HolderOf(const Object* row) const {
        if (row == nullptr) return nullptr;
        for (const auto& holder : holders_) {
            if (holder->root == row) return holder.get();
        }
        return nullptr;
    }
    Views& CreateViewsHolder(Object& row) {
        if (Views* known = HolderOf(&row)) return *known;
        // Rows that are gone leave their holders to new ones.
        std::erase_if(holders_, [](const auto& holder) { return !holder->root; });
        Views& holder = *holders_.emplace_back(std::make_unique<Views>());
        holder.root = &row;
        ViewCollector views(&row);
        holder.CollectViews(views);
        return holder;
    }

    std::vector<std::unique_ptr<Views>> holders_;
};
