#include "engine/ui/recycling_list.h"

#include <algorithm>

#include "engine/ui/layout.h"

namespace Engine {

// The most layout passes in a frame. Another pass is needed if a row's height isn't as expected.
static constexpr int kMostPasses = 10;
static constexpr float kNearEnd = 2;

void RecyclingList::OnCreated() {
  ScrollView::OnCreated();
  m_usualSize = Template(row.name).Size();
}

SceneObject& RecyclingList::CreateViewsHolder(int) { return Instantiate(row.name, content.Get()); }

// ---- Changes of the items

void RecyclingList::ItemsReplaced(int count) {
  m_heights.assign(static_cast<std::size_t>(count), 0);
  for (ViewsHolder& holder : m_holders)
    if (holder.itemIndex >= count) holder.itemIndex = -1;
  m_isMoved = m_isStale = m_isAtEnd = true;
}

void RecyclingList::ItemsInserted(int at, int count) {
  const bool isAbove = !m_holders.empty() && at <= m_holders.front().itemIndex && Position() > padding.top;
  m_heights.insert(m_heights.begin() + at, static_cast<std::size_t>(count), 0);
  for (ViewsHolder& holder : m_holders)
    if (holder.itemIndex >= at) holder.itemIndex += count;
  if (isAbove && columns == 1 && !growsUp) Shift(static_cast<float>(count) * (m_usualSize.y + spacing));
  m_isMoved = true;
  m_isStale |= columns > 1;
}

void RecyclingList::ItemsRemoved(int at, int count) {
  const auto first = m_heights.begin() + at;
  m_heights.erase(first, first + count);
  for (ViewsHolder& holder : m_holders)
    if (holder.itemIndex >= at)
      holder.itemIndex = holder.itemIndex < at + count ? -1 : holder.itemIndex - count;
  m_isMoved = m_isStale = true;
}

// ---- Layout and scrolling

float RecyclingList::HeightOfLine(int line) const {
  float height = 0;
  const int end = std::min(GetItemsCount(), (line + 1) * columns);
  for (int item = line * columns; item < end; ++item) {
    const float known = m_heights[static_cast<std::size_t>(item)];
    height = std::max(height, known > 0 ? known : m_usualSize.y);
  }
  return height;
}

void RecyclingList::Measure() {
  const int lines = (GetItemsCount() + columns - 1) / columns;
  m_tops.assign(1, padding.top);
  for (int line = 0; line < lines; ++line) m_tops.push_back(m_tops.back() + HeightOfLine(line) + spacing);
  float end = m_tops.back() - (lines > 0 ? spacing : 0) + padding.bottom;
  // If `growsUp` is set, rows that don't fill the view are placed at its end.
  if (const float free = ViewLength() - end; growsUp && free > 0) {
    for (float& top : m_tops) top += free;
    end += free;
  }
  content->SetSize({content->Size().x, end});
  m_isMoved = false;
  if (growsUp) HoldPlace();
  if (!IsDragged() && Position() > Limit()) SetPosition(Limit());
}

/// Compensates for changes above the visible rows. If the view was at the end and the player isn't dragging
/// it, it stays at the end. Otherwise the lowest of the rows that still have an item stays where it was.
void RecyclingList::HoldPlace() {
  const auto lowest = std::find_if(m_holders.rbegin(), m_holders.rend(),
                                   [](const ViewsHolder& holder) { return holder.itemIndex >= 0; });
  if (lowest == m_holders.rend() || (m_isAtEnd && !IsDragged())) return SetPosition(Limit());
  Shift(TopOf(lowest->itemIndex) + lowest->root->GetRect().position.y);
}

int RecyclingList::LineAt(float place) const {
  const auto next = std::upper_bound(m_tops.begin(), m_tops.end(), place);
  return std::clamp(static_cast<int>(next - m_tops.begin()) - 1, 0, Lines() - 1);
}

void RecyclingList::ScrollTo(int itemIndex, bool glides) {
  if (!glides || m_isMoved) {
    m_wanted = itemIndex;
  } else if (itemIndex >= 0 && itemIndex < GetItemsCount()) {
    GlideTo(TopOf(itemIndex) - padding.top);
  }
}

// ---- Rows

void RecyclingList::OnLateFrame() {
  ScrollView::OnLateFrame();
  m_isAtEnd &= Position() >= m_restedAt;  // false if the player has scrolled up
  m_isMoved |= growsUp && std::exchange(m_measuredFor, ViewLength()) != ViewLength();
  for (int pass = 0; pass < kMostPasses; ++pass) {
    if (m_isMoved) Measure();
    if (m_wanted && *m_wanted >= 0 && *m_wanted < GetItemsCount())
      SetPosition(std::min(TopOf(*m_wanted) - padding.top, Limit()));
    ShowRows();
    if (!m_isMoved) break;
  }
  m_wanted.reset();
  m_restedAt = Position();
  m_isAtEnd = m_restedAt >= Limit() - kNearEnd;
}

void RecyclingList::ShowRows() {
  int first = 0, end = 0;
  if (Lines() > 0) {
    first = LineAt(Position()) * columns;
    end = std::min(GetItemsCount(), (LineAt(Position() + ViewLength()) + 1) * columns);
  }
  std::vector<ViewsHolder> before = std::exchange(m_holders, {});
  for (ViewsHolder& holder : before)
    if (holder.itemIndex < first || holder.itemIndex >= end) m_spare.push_back(std::exchange(holder, {}));
  const bool isStale = std::exchange(m_isStale, false);
  for (int item = first; item < end; ++item) {
    const auto same = std::ranges::find(before, item, &ViewsHolder::itemIndex);
    const bool isNew = same == before.end();
    m_holders.push_back(isNew ? TakeHolder(item) : *same);
    if (isNew || isStale) Bind(m_holders.back());
    Put(m_holders.back());
  }
  for (ViewsHolder& holder : m_spare) holder.root->SetActive(false);
}

ViewsHolder RecyclingList::TakeHolder(int itemIndex) {
  ViewsHolder holder;
  if (m_spare.empty()) {
    holder.root = &CreateViewsHolder(itemIndex);
  } else {
    holder = std::move(m_spare.back());
    m_spare.pop_back();
  }
  holder.itemIndex = itemIndex;
  holder.root->SetActive(true);
  return holder;
}

void RecyclingList::Bind(ViewsHolder& holder) {
  UpdateViewsHolder(holder);
  if (!fitsRows) return;
  RebuildLayout(*holder.root);
  float& known = m_heights[static_cast<std::size_t>(holder.itemIndex)];
  const float height = holder.root->Size().y, before = known > 0 ? known : m_usualSize.y;
  known = height;
  if (height == before) return;
  m_isMoved = true;
  if (columns == 1 && !growsUp && TopOf(holder.itemIndex) < Position()) Shift(height - before);
}

void RecyclingList::Put(const ViewsHolder& holder) const {
  Rect& rect = holder.root->GetRect();
  rect.anchorMin.y = rect.anchorMax.y = rect.pivot.y = 1;
  rect.position.y = -TopOf(holder.itemIndex);
  if (columns == 1) return;
  const auto column = static_cast<float>(holder.itemIndex % columns), last = static_cast<float>(columns - 1);
  rect.position.x = (column - last / 2) * (m_usualSize.x + spacing);
}

}  // namespace Engine
