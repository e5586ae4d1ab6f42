#pragma once
#include <algorithm>
#include <array>
#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "services/networks.h"

namespace Viza {

/// A limited amount that is taken and given back, such as memory. There is a limit for each address, for each
/// wider network around it, and for all addresses together.
class Quota {
  struct Shelf {
    explicit Shelf(std::int64_t most) : m_most(most) {}
    bool Has(std::int64_t more) const { return taken + more <= m_most; }
    std::atomic<std::int64_t> taken = 0;

   private:
    std::int64_t m_most;
  };
  using Shelves = std::vector<std::shared_ptr<Shelf>>;

 public:
  Quota(std::int64_t ofAddress, std::int64_t ofAll)
      : m_ofAddress(ofAddress), m_all(std::make_shared<Shelf>(ofAll)) {}

  /// A part of the stock. The destructor gives everything back, and can run in any thread. A
  /// default-constructed share has no limit.
  class Reservation {
   public:
    Reservation() = default;
    Reservation(Reservation&& other) noexcept { *this = std::move(other); }
    Reservation& operator=(Reservation&& other) noexcept {
      std::swap(m_from, other.m_from);
      std::swap(m_size, other.m_size);
      return *this;
    }
    ~Reservation() { GiveBack(m_size); }

    /// Returns false, and takes nothing, if there isn't enough left.
    bool Take(std::int64_t more) {
      if (!std::ranges::all_of(m_from, [=](const auto& shelf) { return shelf->Has(more); })) return false;
      GiveBack(-more);
      return true;
    }
    void GiveBack(std::int64_t less) {
      for (const auto& shelf : m_from) shelf->taken -= less;
      m_size -= less;
    }

   private:
    friend class Quota;
    Shelves m_from;
    std::int64_t m_size = 0;
  };

  /// Returns an empty share for an address. Requests from the server's own process have no address, and no
  /// limit.
  Reservation For(const std::string& address) {
    Reservation share;
    if (address.empty()) return share;
    const std::vector<std::string> networks = NetworksAround(address);
    for (std::size_t width = 0; width < networks.size(); ++width) {
      auto& here = m_here[width];
      std::erase_if(here, [](const auto& entry) { return entry.second.use_count() == 1; });
      std::shared_ptr<Shelf>& shelf = here[networks[width]];
      if (!shelf) shelf = std::make_shared<Shelf>(m_ofAddress * kNetworkLimitFactors[width]);
      share.m_from.push_back(shelf);
    }
    share.m_from.push_back(m_all);
    return share;
  }

 private:
  std::int64_t m_ofAddress;
  std::array<std::unordered_map<std::string, std::shared_ptr<Shelf>>, kNetworkLimitFactors.size()> m_here;
  std::shared_ptr<Shelf> m_all;
};

}  // namespace Viza
