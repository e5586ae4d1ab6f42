#pragma once
#include <algorithm>
#include <numeric>
#include <vector>

namespace Viza {

/// Keeps the order of a list, so that its rows don't move when the player claims a reward. Otherwise, the
/// next tap could hit the wrong row.
class KeptOrder {
 public:
  void Forget() { m_places.clear(); }

  /// Sorts the rows by ascending rank. Later calls keep this order until Forget is called or the number of
  /// rows changes.
  template <class Row, class Rank>
  std::vector<Row> Sorted(const std::vector<Row>& rows, Rank rank) {
    if (m_places.size() != rows.size()) {
      m_places.resize(rows.size());
      std::iota(m_places.begin(), m_places.end(), std::size_t{0});
      std::ranges::stable_sort(m_places, {}, [&](std::size_t place) { return rank(rows[place]); });
    }
    std::vector<Row> sorted;
    for (const std::size_t place : m_places) sorted.push_back(rows[place]);
    return sorted;
  }

 private:
  std::vector<std::size_t> m_places;
};

}  // namespace Viza
