#pragma once
#include <algorithm>
#include <chrono>
#include <set>
#include <unordered_map>
#include <utility>

namespace Viza {

/// Lines of items that share the time of a thread. The line whose items have taken the least time comes
/// first.
template <class Key, class Line>
class TimeShares {
 public:
  bool empty() const { return m_order.empty(); }
  /// Returns the line for this key. The caller must then add an item to it.
  Line& GetLineToExtend(const Key& key) {
    Entry& entry = m_entries[key];
    if (entry.line.empty()) {
      // A line can't save up time while it is empty. Otherwise it could later delay the others for that long.
      entry.time = std::max(entry.time, m_leastTime);
      m_order.emplace(entry.time, key);
    }
    return entry.line;
  }
  /// Returns null if there is no such line.
  Line* FindLine(const Key& key) {
    const auto found = m_entries.find(key);
    return found == m_entries.end() ? nullptr : &found->second.line;
  }
  Line& GetNextLine() { return m_entries.at(m_order.begin()->second).line; }
  /// Whether the next line is likely to take long: it has taken much more time than the last one had.
  bool IsNextLineSlow() const { return m_order.begin()->first - m_leastTime >= kSlowItem; }
  /// Call it after removing items from this line, with the time that they have taken.
  void AddTime(const Key& key, std::chrono::nanoseconds time) {
    m_leastTime = m_order.begin()->first;
    Entry& entry = m_entries.at(key);
    m_order.erase({entry.time, key});
    entry.time += time;
    if (!entry.line.empty()) m_order.emplace(entry.time, key);
    // After a slow item, others may already wait to be added. They must still come before this line.
    if (empty() && time < kSlowItem) *this = {};
  }

 private:
  static constexpr std::chrono::milliseconds kSlowItem{1};
  struct Entry {
    Line line;
    std::chrono::nanoseconds time{0};
  };
  std::unordered_map<Key, Entry> m_entries;
  std::set<std::pair<std::chrono::nanoseconds, Key>> m_order;  // the lines that aren't empty
  std::chrono::nanoseconds m_leastTime{0};                     // of all lines, when the last item was removed
};

}  // namespace Viza
