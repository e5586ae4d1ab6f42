/*
 * Shows a list of any length with a small set of rows that are handed from item to item. The calls
 * for changed items adjust the stored heights and indices at once, but leave the layout to
 * OnLateFrame(). There, UpdateLinePositions() turns heights into line starts, then ShowRows()
 * picks the items in view and updates and places their rows. With `fitsRows`, a row can turn out
 * higher or lower than assumed, which requests another pass over both steps.
 */
#include "engine/ui/recycling_list.h"

#include <algorithm>

#include "engine/ui/layout.h"

namespace Engine {

// The most layout passes in a frame. Another pass is needed if a row's height isn't as expected.
static constexpr int kMaxLayoutPasses = 10;
static constexpr float kEndTolerance = 2;

void RecyclingList::OnCreated() {
  ScrollView::OnCreated();
  m_defaultRowSize = GetTemplate(row.name).Size();
}

SceneObject& RecyclingList::CreateViewsHolder(int) { return Instantiate(row.name, content.Get()); }

// ---- Changes of the items

void RecyclingList::OnItemsReplaced(int count) {
  m_heights.assign(static_cast<std::size_t>(count), 0);
  // A holder with index -1 keeps its row object but has no item. ShowRows() then moves it to the
  // unused holders, because -1 is below any first item.
  for (ViewsHolder& holder : m_holders)
    if (holder.itemIndex >= count) holder.itemIndex = -1;
  m_needsLineUpdate = m_needsRowUpdate = m_isAtEnd = true;
}

void RecyclingList::OnItemsInserted(int at, int count) {
  // Must be decided before the loop below changes the index of the first holder.
  const bool isAboveView =
      !m_holders.empty() && at <= m_holders.front().itemIndex && Position() > padding.top;
  m_heights.insert(m_heights.begin() + at, static_cast<std::size_t>(count), 0);
  for (ViewsHolder& holder : m_holders)
    if (holder.itemIndex >= at) holder.itemIndex += count;
  // The new heights are unknown, so the shift assumes the template's height, as HeightOfLine()
  // does: 3 items of height 80 with spacing 10 shift the content by 270. With `growsUp`,
  // KeepRowsInPlace() compensates instead.
  if (isAboveView && columns == 1 && !growsUp)
    ShiftContent(static_cast<float>(count) * (m_defaultRowSize.y + spacing));
  m_needsLineUpdate = true;
  m_needsRowUpdate |= columns > 1;
}

void RecyclingList::OnItemsRemoved(int at, int count) {
  const auto first = m_heights.begin() + at;
  m_heights.erase(first, first + count);
  // If items 3 and 4 are removed, a holder of item 4 loses its item, and a holder of item 5 now
  // has item 3.
  for (ViewsHolder& holder : m_holders)
    if (holder.itemIndex >= at)
      holder.itemIndex = holder.itemIndex < at + count ? -1 : holder.itemIndex - count;
  m_needsLineUpdate = m_needsRowUpdate = true;
}

// ---- Layout and scrolling

float RecyclingList::HeightOfLine(int line) const {
  float height = 0;
  const int end = std::min(GetItemsCount(), (line + 1) * columns);
  for (int item = line * columns; item < end; ++item) {
    const float known = m_heights[static_cast<std::size_t>(item)];
    height = std::max(height, known > 0 ? known : m_defaultRowSize.y);
  }
  return height;
}

void RecyclingList::UpdateLinePositions() {
  // Rounds up, so that a partly filled last line counts: 7 items in 3 columns need 3 lines.
  const int lines = (GetItemsCount() + columns - 1) / columns;
  m_linePositions.assign(1, padding.top);
  for (int line = 0; line < lines; ++line)
    m_linePositions.push_back(m_linePositions.back() + HeightOfLine(line) + spacing);
  // The last entry is where a further line would start, so it includes a spacing that the content
  // doesn't need.
  float end = m_linePositions.back() - (lines > 0 ? spacing : 0) + padding.bottom;
  // If `growsUp` is set, rows that don't fill the view are placed at its end.
  if (const float free = ViewLength() - end; growsUp && free > 0) {
    for (float& top : m_linePositions) top += free;
    end += free;
  }
  content->SetSize({content->Size().x, end});
  m_needsLineUpdate = false;
  // Has to run before PlaceRow() overwrites the rows' positions, which still show where they were.
  if (growsUp) KeepRowsInPlace();
  if (!IsDragged() && Position() > MaxPosition()) SetPosition(MaxPosition());
}

/// Compensates for changes above the visible rows. If the view was at the end and the player isn't dragging
/// it, it stays at the end. Otherwise the lowest of the rows that still have an item stays where it was.
void RecyclingList::KeepRowsInPlace() {
  const auto lowest = std::find_if(m_holders.rbegin(), m_holders.rend(),
                                   [](const ViewsHolder& holder) { return holder.itemIndex >= 0; });
  if (lowest == m_holders.rend() || (m_isAtEnd && !IsDragged())) return SetPosition(MaxPosition());
  // PlaceRow() stored the old start as a negative y. A row that was at 300 and now starts at 450
  // gives 450 - 300, so the content shifts by 150.
  ShiftContent(TopOf(lowest->itemIndex) + lowest->root->GetOrAddRect().position.y);
}

int RecyclingList::LineAt(float position) const {
  const auto next = std::upper_bound(m_linePositions.begin(), m_linePositions.end(), position);
  return std::clamp(static_cast<int>(next - m_linePositions.begin()) - 1, 0, LineCount() - 1);
}

void RecyclingList::ScrollTo(int itemIndex, bool glides) {
  // While the line positions are outdated, the target can't be computed. The request then waits
  // for OnLateFrame(), which jumps there even if a glide was wanted.
  if (!glides || m_needsLineUpdate) {
    m_scrollTargetItem = itemIndex;
  } else if (itemIndex >= 0 && itemIndex < GetItemsCount()) {
    GlideTo(TopOf(itemIndex) - padding.top);
  }
}

// ---- Rows

void RecyclingList::OnLateFrame() {
  ScrollView::OnLateFrame();
  m_isAtEnd &= Position() >= m_lastFramePosition;  // false if the player has scrolled up
  m_needsLineUpdate |= growsUp && std::exchange(m_lastFrameViewLength, ViewLength()) != ViewLength();
  for (int pass = 0; pass < kMaxLayoutPasses; ++pass) {
    if (m_needsLineUpdate) UpdateLinePositions();
    // Repeated in each pass, because heights measured in the previous one can have moved the item.
    if (m_scrollTargetItem && *m_scrollTargetItem >= 0 && *m_scrollTargetItem < GetItemsCount())
      SetPosition(std::min(TopOf(*m_scrollTargetItem) - padding.top, MaxPosition()));
    ShowRows();
    if (!m_needsLineUpdate) break;
  }
  m_scrollTargetItem.reset();
  m_lastFramePosition = Position();
  m_isAtEnd = m_lastFramePosition >= MaxPosition() - kEndTolerance;
}

void RecyclingList::ShowRows() {
  int first = 0, end = 0;
  if (LineCount() > 0) {
    first = LineAt(Position()) * columns;
    end = std::min(GetItemsCount(), (LineAt(Position() + ViewLength()) + 1) * columns);
  }
  std::vector<ViewsHolder> before = std::exchange(m_holders, {});
  // Holders that leave the view are replaced by empty ones in `before`, so the search below can't
  // find them.
  for (ViewsHolder& holder : before)
    if (holder.itemIndex < first || holder.itemIndex >= end)
      m_unusedHolders.push_back(std::exchange(holder, {}));
  // Cleared before the rows are updated, so that a Refresh() called meanwhile isn't lost.
  const bool updatesAllRows = std::exchange(m_needsRowUpdate, false);
  for (int item = first; item < end; ++item) {
    const auto same = std::ranges::find(before, item, &ViewsHolder::itemIndex);
    const bool isNew = same == before.end();
    m_holders.push_back(isNew ? ReuseOrCreateHolder(item) : *same);
    if (isNew || updatesAllRows) UpdateRow(m_holders.back());
    PlaceRow(m_holders.back());
  }
  // Only now, after the loop has taken what it needs, are the remaining rows hidden. A row that
  // changes its item thus stays active throughout.
  for (ViewsHolder& holder : m_unusedHolders) holder.root->SetActive(false);
}

ViewsHolder RecyclingList::ReuseOrCreateHolder(int itemIndex) {
  ViewsHolder holder;
  if (m_unusedHolders.empty()) {
    holder.root = &CreateViewsHolder(itemIndex);
  } else {
    holder = std::move(m_unusedHolders.back());
    m_unusedHolders.pop_back();
  }
  holder.itemIndex = itemIndex;
  holder.root->SetActive(true);
  return holder;
}

void RecyclingList::UpdateRow(ViewsHolder& holder) {
  UpdateViewsHolder(holder);
  if (!fitsRows) return;
  // The new content must be laid out now, because its height is read in the next lines.
  RebuildLayout(*holder.root);
  float& storedHeight = m_heights[static_cast<std::size_t>(holder.itemIndex)];
  const float height = holder.root->Size().y, before = storedHeight > 0 ? storedHeight : m_defaultRowSize.y;
  storedHeight = height;
  if (height == before) return;
  m_needsLineUpdate = true;
  // The row begins above the start of the view, so its growth would push the visible rows down. If
  // it was assumed to be 80 high and is 120, the content shifts by 40.
  if (columns == 1 && !growsUp && TopOf(holder.itemIndex) < Position()) ShiftContent(height - before);
}

void RecyclingList::PlaceRow(const ViewsHolder& holder) const {
  Rect& rect = holder.root->GetOrAddRect();
  rect.anchorMin.y = rect.anchorMax.y = rect.pivot.y = 1;
  rect.position.y = -TopOf(holder.itemIndex);
  if (columns == 1) return;
  const auto column = static_cast<float>(holder.itemIndex % columns), last = static_cast<float>(columns - 1);
  // Spreads the columns evenly around the middle: 4 columns are at -1.5, -0.5, 0.5 and 1.5 times
  // the cell distance.
  rect.position.x = (column - last / 2) * (m_defaultRowSize.x + spacing);
}

}  // namespace Engine
