#pragma once
#include <algorithm>
#include <numeric>
#include <vector>

namespace Viza {

/// Keeps the order of a list, so that its rows don't move when the player claims a reward. Otherwise, the
/// next tap could hit the wrong row.
class RememberedOrder {
 public:
  void Reset() { m_indices.clear(); }

  /// Sorts the rows by ascending rank. Later calls keep this order until Reset is called or the number of
  /// rows changes.
  template <class Row, class Rank>
  std::vector<Row> SortRowsOnce(const std::vector<Row>& rows, Rank rank) {
    if (m_indices.size() != rows.size()) {
      m_indices.resize(rows.size());
      std::iota(m_indices.begin(), m_indices.end(), std::size_t{0});
      std::ranges::stable_sort(m_indices, {}, [&](std::size_t index) { return rank(rows[index]); });
    }
    std::vector<Row> sorted;
    for (const std::size_t index : m_indices) sorted.push_back(rows[index]);
    return sorted;
  }

 private:
  std::vector<std::size_t> m_indices;
};

}  // namespace Viza
