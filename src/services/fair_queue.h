#pragma once
#include <algorithm>
#include <deque>
#include <string>
#include <utility>

namespace Viza {

/// A queue with a line for each sender. The lines take turns, so a sender of many items doesn't block the
/// others.
template <class T>
class FairQueue {
 public:
  void Add(const std::string& key, T item) {
    auto line = std::ranges::find(m_lines, key, &Line::key);
    if (line == m_lines.end()) line = m_lines.insert(line, {key, {}});
    line->items.push_back(std::move(item));
  }
  /// Removes and returns the next item. Call it only if there is one.
  T TakeNext() {
    Line line = std::move(m_lines.front());
    m_lines.pop_front();
    T item = std::move(line.items.front());
    line.items.pop_front();
    if (!line.items.empty()) m_lines.push_back(std::move(line));
    return item;
  }
  bool IsEmpty() const { return m_lines.empty(); }

 private:
  struct Line {
    std::string key;
    std::deque<T> items;
  };
  std::deque<Line> m_lines;  // the line whose turn is next comes first
};

}  // namespace Viza
