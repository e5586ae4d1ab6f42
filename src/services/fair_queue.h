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
  void Add(const std::string& who, T thing) {
    auto line = std::ranges::find(m_lines, who, &Line::who);
    if (line == m_lines.end()) line = m_lines.insert(line, {who, {}});
    line->things.push_back(std::move(thing));
  }
  /// Removes and returns the next item. Call it only if there is one.
  T Next() {
    Line line = std::move(m_lines.front());
    m_lines.pop_front();
    T thing = std::move(line.things.front());
    line.things.pop_front();
    if (!line.things.empty()) m_lines.push_back(std::move(line));
    return thing;
  }
  bool IsEmpty() const { return m_lines.empty(); }
  std::size_t CountOf(const std::string& who) const {
    const auto line = std::ranges::find(m_lines, who, &Line::who);
    return line == m_lines.end() ? 0 : line->things.size();
  }

 private:
  struct Line {
    std::string who;
    std::deque<T> things;
  };
  std::deque<Line> m_lines;  // the line whose turn is next comes first
};

}  // namespace Viza
