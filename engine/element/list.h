// Rows of one kind, each a view of type Row.
//
//   List<RewardRow> rewards{this, "rewards"};
//   view.rewards.Add().amount = "12";                     // a few rows, which all exist and stay as they are
//
//   List<PlayerRow> players{this, "players"};
//   view.players.Fill(500, [this](PlayerRow& row, int i) { row.nick = Name(i); });
//                                                         // many: those in sight exist, and change their place
#pragma once
#include <functional>
#include <memory>
#include <stdexcept>
#include <vector>

#include "engine/element/element.h"

class ListElement : public Element {
 public:
  ~ListElement() override;

  int Count() const { return Seen().rows; }
  bool Empty() const { return Count() == 0; }
  void RemoveAt(int row);
  void Clear();
  // Fills the rows in sight anew, when what they show has changed.
  void Refresh();
  void ScrollTo(int row, float seconds = 0);
  // The first and the last row in sight, when they change. The first call says that the list is ready.
  template <class F>
  Listening OnRowsInSight(F act) {
    return Events().rows.Join(std::move(act));
  }

 protected:
  ListElement(Element* parent, std::string_view name) : Element(parent, name, ElementKind::List) {}
  View& Append(std::unique_ptr<View> row);
  View* Row(int row) const;
  void FillRows(int count, std::unique_ptr<View> (*make)(), std::function<void(View&, int)> fill);
  std::vector<std::unique_ptr<View>> rows_;  // those that exist, without a gap

 private:
  friend class ElementTree;
  void ShowRows(int first, int last);
  void Arrange(bool fill_all);

  // Made before the front end has said which rows are in sight, so that the first picture has some.
  static constexpr int kAtFirst = 12;
  std::unique_ptr<View> (*make_)() = nullptr;
  std::function<void(View&, int)> fill_;      // empty: all rows exist
  std::vector<std::unique_ptr<View>> spare_;  // hidden until others come in sight
  int first_ = 0, last_ = kAtFirst - 1;
};

template <class RowView>
class List : public ListElement {
 public:
  List(Element* parent, std::string_view name) : ListElement(parent, name) {}

  // A row at the end.
  template <class... A>
  RowView& Add(A&&... arguments) {
    return static_cast<RowView&>(Append(std::make_unique<RowView>(std::forward<A>(arguments)...)));
  }
  void Remove(const RowView& row) {
    if (Find(row.Seen().row) != &row) throw std::invalid_argument("[List] a row of another list, not of " + Name());
    RemoveAt(row.Seen().row);
  }
  RowView& operator[](int row) const {
    if (RowView* found = Find(row)) return *found;
    throw std::out_of_range("[List] no row " + std::to_string(row) + " in " + Name());
  }
  // nullptr when there is no such row, or when it is one of many and out of sight.
  RowView* Find(int row) const { return static_cast<RowView*>(Row(row)); }

  // `fill` is called for each row that comes in sight, now and later.
  template <class F>
  void Fill(int count, F fill) {
    FillRows(
        count, []() -> std::unique_ptr<View> { return std::make_unique<RowView>(); },
        [fill = std::move(fill)](View& row, int i) mutable { fill(static_cast<RowView&>(row), i); });
  }

  // The rows that exist, first to last.
  class Iterator {
   public:
    explicit Iterator(const std::unique_ptr<View>* at) : at_(at) {}
    RowView& operator*() const { return static_cast<RowView&>(**at_); }
    Iterator& operator++() {
      ++at_;
      return *this;
    }
    bool operator==(const Iterator&) const = default;

   private:
    const std::unique_ptr<View>* at_;
  };
  Iterator begin() const { return Iterator(rows_.data()); }
  Iterator end() const { return Iterator(rows_.data() + rows_.size()); }
};
