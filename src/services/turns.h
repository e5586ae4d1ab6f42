#pragma once
#include <algorithm>
#include <deque>
#include <string>
#include <utility>

namespace Viza {

/// What waits, in a line for each who has brought it. One of every line has its turn, then the next of each:
/// so whoever brings much waits for it himself.
template <class T>
class Turns {
 public:
  void Add(const std::string& who, T thing) {
    auto line = std::ranges::find(m_lines, who, &Line::who);
    if (line == m_lines.end()) line = m_lines.insert(line, {who, {}});
    line->things.push_back(std::move(thing));
  }
  /// Takes out whose turn it is. Only when there is something.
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
  std::deque<Line> m_lines;  // whose turn is next comes first
};

}  // namespace Viza
