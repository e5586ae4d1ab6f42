#pragma once
#include <optional>
#include <vector>

#include "engine/rect.h"
#include "engine/ui/scroll_view.h"

namespace Engine {

/// A row of a recycling list. It shows different items as they come into view.
struct ViewsHolder {
  int itemIndex = -1;
  Ref<SceneObject> root;
  /// Returns the row's first component of type `T`.
  template <class T>
  T& View() const {
    return *root->GetHereOrBelow<T>(true);
  }
};

/// A list of any length that has rows only for its visible items. A subclass displays the items in the rows,
/// and can keep its items in a `ListItems`:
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
/// The row's template defines its width and, in a list with one column, its horizontal position.
class RecyclingList : public ScrollView {
 public:
  TemplateName row;
  float spacing = 0;
  Margins padding;        // only `top` and `bottom` are used
  int columns = 1;        // more than 1: a grid of equal cells
  bool fitsRows = false;  // each row is as high as its content needs
  bool growsUp = false;   // like a chat: opens at its end, and changes above don't move the visible rows

  int GetItemsCount() const { return static_cast<int>(m_heights.size()); }
  /// Updates all visible rows. Call this when their data has changed.
  void Refresh() { m_needsRowUpdate = true; }
  /// Scrolls an item to the start of the view, or as near as possible.
  void ScrollTo(int itemIndex, bool glides = false);
  /// The visible rows.
  const std::vector<ViewsHolder>& Holders() const { return m_holders; }

  /// Creates a row. `itemIndex` is the first item that it will show.
  virtual SceneObject& CreateViewsHolder(int itemIndex);
  virtual void UpdateViewsHolder(ViewsHolder& holder) = 0;

  // To be called when the items change. ListItems does this.
  void OnItemsReplaced(int count);
  void OnItemsInserted(int at, int count);
  void OnItemsRemoved(int at, int count);

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  float HeightOfLine(int line) const;
  int LineCount() const { return static_cast<int>(m_linePositions.size()) - 1; }
  int LineAt(float position) const;
  float TopOf(int itemIndex) const {
    return m_linePositions.at(static_cast<std::size_t>(itemIndex / columns));
  }
  void UpdateLinePositions();
  void KeepRowsInPlace();
  void ShowRows();
  ViewsHolder ReuseOrCreateHolder(int itemIndex);
  void UpdateRow(ViewsHolder& holder);
  void PlaceRow(const ViewsHolder& holder) const;

  std::vector<float> m_heights;        // height of each item's row; 0 if unknown
  std::vector<float> m_linePositions;  // start of each line, and the place for a further line
  Vec2 m_defaultRowSize;
  bool m_needsRowUpdate = false, m_needsLineUpdate = true;
  bool m_isAtEnd = true;  // the view is at the end; if growsUp, it stays there
  // Position and length of the view in the previous frame.
  float m_lastFramePosition = 0, m_lastFrameViewLength = 0;
  std::optional<int> m_scrollTargetItem;  // item requested by ScrollTo()
  std::vector<ViewsHolder> m_holders;     // visible rows in the order of their items
  std::vector<ViewsHolder> m_unusedHolders;
  COMPONENT(RecyclingList, ScrollView, row, spacing, padding, columns, fitsRows, growsUp)
};

/// The items of a recycling list. Changes become visible in its next OnLateFrame(). The items can be set
/// before the list is activated for the first time.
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
    m_list.OnItemsReplaced(Count());
  }
  void InsertItems(int at, std::vector<T> items) {
    m_items.insert(m_items.begin() + at, items.begin(), items.end());
    m_list.OnItemsInserted(at, static_cast<int>(items.size()));
  }
  void Append(T item) { InsertItems(Count(), {std::move(item)}); }
  void RemoveItems(int at, int count = 1) {
    m_items.erase(m_items.begin() + at, m_items.begin() + at + count);
    m_list.OnItemsRemoved(at, count);
  }
  void ReplaceItem(int index, T item) {
    m_items.at(static_cast<std::size_t>(index)) = std::move(item);
    m_list.Refresh();
  }
  void Clear() { ResetItems({}); }

 private:
  RecyclingList& m_list;
  std::vector<T> m_items;
};

}  // namespace Engine
