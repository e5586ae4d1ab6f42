#pragma once
#include <optional>
#include <vector>

#include "engine/rect.h"
#include "engine/ui/scroll_view.h"

namespace Engine {

/// A row of a recycling list. It shows one item after the other, as they come into view.
struct ViewsHolder {
  int itemIndex = -1;
  Ref<SceneObject> root;
  /// The component of the row that shows the item.
  template <class T>
  T& View() const {
    return *root->GetBelow<T>(true);
  }
};

/// A list of any length that has rows only for what is seen. A subclass shows an item in a row; the items are
/// a `ListItems` in it:
///
///     class Names : public RecyclingList {
///      public:
///       ListItems<std::string> Data{*this};
///       void UpdateViewsHolder(ViewsHolder& holder) override {
///         holder.View<Label>().text = Data[holder.itemIndex];
///       }
///       COMPONENT(Names, RecyclingList)
///     };
///     <Names anchor="fill" row="lobby/NameRow" spacing="12"/>
///
/// The row's own template says how wide it is, how high, and where it stands across the list.
class RecyclingList : public ScrollView {
 public:
  TemplateName row;
  float spacing = 0;
  Margins padding;        // around all rows
  int columns = 1;        // more: a grid of equal cells
  bool fitsRows = false;  // each row is as high as what it holds asks for
  bool growsUp = false;   // like a chat: it opens at its end, and what comes above moves nothing that is seen

  int GetItemsCount() const { return static_cast<int>(m_heights.size()); }
  /// Shows all items in view again: something that their rows tell has changed.
  void Refresh() { m_isStale = true; }
  /// Brings an item to the list's start, or as near as its ends allow.
  void ScrollTo(int itemIndex, bool glides = false);
  /// The rows that are in view.
  const std::vector<ViewsHolder>& Holders() const { return m_holders; }

  /// A new row, for this item first.
  virtual SceneObject& CreateViewsHolder(int itemIndex);
  virtual void UpdateViewsHolder(ViewsHolder& holder) = 0;

  // What the items tell.
  void ItemsReplaced(int count);
  void ItemsInserted(int at, int count);
  void ItemsRemoved(int at, int count);

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  float HeightOfLine(int line) const;
  int Lines() const { return static_cast<int>(m_tops.size()) - 1; }
  int LineAt(float place) const;
  float TopOf(int itemIndex) const { return m_tops.at(static_cast<std::size_t>(itemIndex / columns)); }
  void Measure();
  void HoldPlace();
  void ShowRows();
  ViewsHolder TakeHolder(int itemIndex);
  void Bind(ViewsHolder& holder);
  void Put(const ViewsHolder& holder) const;

  std::vector<float> m_heights;  // of the items' rows; 0: not known yet
  std::vector<float> m_tops;     // of the lines, and the end of the last
  Vec2 m_usualSize;
  bool m_isStale = false, m_isMoved = true;
  bool m_isAtEnd = true;                        // and stays there, if it grows up
  float m_restedAt = 0, m_measuredFor = 0;      // position and length of the view, the frame before
  std::optional<int> m_wanted;                  // by ScrollTo
  std::vector<ViewsHolder> m_holders, m_spare;  // in view, by their item; and those that wait
  COMPONENT(RecyclingList, ScrollView, row, spacing, padding, columns, fitsRows, growsUp)
};

/// The items of a recycling list. Whatever changes shows in the same frame, and may be set before the list
/// is.
template <class T>
class ListItems {
 public:
  explicit ListItems(RecyclingList& list) : m_list(list) {}
  ListItems(const ListItems&) = delete;

  int Count() const { return static_cast<int>(m_items.size()); }
  const T& operator[](int index) const { return m_items.at(static_cast<std::size_t>(index)); }
  const std::vector<T>& All() const { return m_items; }

  void ResetItems(std::vector<T> items) {
    m_items = std::move(items);
    m_list.ItemsReplaced(Count());
  }
  void InsertItems(int at, std::vector<T> items) {
    m_items.insert(m_items.begin() + at, items.begin(), items.end());
    m_list.ItemsInserted(at, static_cast<int>(items.size()));
  }
  void Append(T item) { InsertItems(Count(), {std::move(item)}); }
  void RemoveItems(int at, int count = 1) {
    m_items.erase(m_items.begin() + at, m_items.begin() + at + count);
    m_list.ItemsRemoved(at, count);
  }
  void Change(int index, T item) {
    m_items.at(static_cast<std::size_t>(index)) = std::move(item);
    m_list.Refresh();
  }
  void Clear() { ResetItems({}); }

 private:
  RecyclingList& m_list;
  std::vector<T> m_items;
};

}  // namespace Engine
