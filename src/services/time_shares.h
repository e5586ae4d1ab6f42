#pragma once
#include <algorithm>
#include <chrono>
#include <functional>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Viza {

/// Lines of items that share the time of a thread. The line whose items have taken the least time comes
/// first.
template <class Key, class Line>
class TimeShares {
 public:
  bool empty() const { return m_order.empty(); }
  /// Returns the line for this key. The caller must then add an item to it.
  Line& GetLineToExtend(const Key& key) {
    // Idle lines are kept until there are many, because creating a line takes longer than most items.
    constexpr std::size_t kMaxIdleLines = 500;
    if (empty() && m_entries.size() > kMaxIdleLines) m_entries.clear();
    Entry& entry = m_entries[key];
    if (entry.line.empty()) {
      // A line can't save up time while it is empty. Otherwise it could later delay the others for that long.
      entry.time = std::max(entry.time, m_leastTime);
      Insert({entry.time, key});
    }
    return entry.line;
  }
  /// Returns null if there is no such line.
  Line* FindLine(const Key& key) {
    const auto found = m_entries.find(key);
    return found == m_entries.end() ? nullptr : &found->second.line;
  }
  Line& GetNextLine() { return m_entries.at(m_order.back().second).line; }
  /// Whether the next line is likely to take long: it has taken much more time than the last one had.
  bool IsNextLineSlow() const { return m_order.back().first - m_leastTime >= std::chrono::milliseconds(1); }
  /// Call it after removing items from this line, with the time that they have taken.
  void AddTime(const Key& key, std::chrono::nanoseconds time) {
    m_leastTime = m_order.back().first;
    Entry& entry = m_entries.at(key);
    m_order.erase(std::ranges::lower_bound(m_order, Place(entry.time, key), std::greater()));
    entry.time += time;
    if (!entry.line.empty()) Insert({entry.time, key});
  }

 private:
  struct Entry {
    Line line;
    std::chrono::nanoseconds time{0};
  };
  using Place = std::pair<std::chrono::nanoseconds, Key>;
  void Insert(const Place& place) {
    m_order.insert(std::ranges::lower_bound(m_order, place, std::greater()), place);
  }

  std::unordered_map<Key, Entry> m_entries;
  std::vector<Place> m_order;               // the lines that aren't empty; the next one is the last
  std::chrono::nanoseconds m_leastTime{0};  // of all lines, when the last item was removed
};

}  // namespace Viza
