#pragma once
#include <algorithm>
#include <numeric>
#include <vector>

namespace Viza {

/// The order of a list in which something is collected, row by row. It stays as long as the list is open:
/// otherwise the next tap would hit a row that has just moved there.
class KeptOrder {
 public:
  void Forget() { m_places.clear(); }

  /// The rows with the lowest rank first.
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
