#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Viza {

/// A limited amount that is taken and given back, such as memory. There is a limit for all addresses
/// together, and one for each address. The latter only applies once half of everything is used: a school can
/// use what is free, and others still find something. The last tenth is for addresses that use at most 5 %
/// of their limit.
class Quota {
  struct Pool {
    explicit Pool(std::int64_t max) : m_max(max) {}
    bool HasSpace(std::int64_t amount, int percent = 100) const {
      return 100 * (used + amount) <= percent * m_max;
    }
    std::atomic<std::int64_t> used = 0;

   private:
    std::int64_t m_max;
  };
  using Pools = std::vector<std::shared_ptr<Pool>>;

 public:
  Quota(std::int64_t maxPerAddress, std::int64_t maxInTotal)
      : m_maxPerAddress(maxPerAddress), m_totalPool(std::make_shared<Pool>(maxInTotal)) {}

  /// Reserves a part of the quota. The destructor gives everything back, and can run in any thread. A
  /// default-constructed reservation has no limit.
  class Reservation {
   public:
    Reservation() = default;
    Reservation(Reservation&& other) noexcept { *this = std::move(other); }
    Reservation& operator=(Reservation&& other) noexcept {
      std::swap(m_pools, other.m_pools);
      std::swap(m_size, other.m_size);
      return *this;
    }
    ~Reservation() { Release(m_size); }

    /// Returns false, and takes nothing, if there isn't enough left.
    bool TryReserve(std::int64_t amount) {
      if (!m_pools.empty()) {
        const Pool &address = *m_pools.front(), &total = *m_pools.back();
        const int percent = address.HasSpace(amount, 5) ? 100 : address.HasSpace(amount) ? 90 : 50;
        if (!total.HasSpace(amount, percent)) return false;
      }
      Release(-amount);
      return true;
    }
    void Release(std::int64_t amount) {
      for (const auto& pool : m_pools) pool->used -= amount;
      m_size -= amount;
    }

   private:
    friend class Quota;
    Pools m_pools;  // for the address, and for all addresses together
    std::int64_t m_size = 0;
  };

  /// Returns an empty reservation for an address. Requests from the server's own process have no address, and
  /// no limit.
  Reservation MakeEmptyReservation(const std::string& address) {
    Reservation reservation;
    if (address.empty()) return reservation;
    std::erase_if(m_addressPools, [](const auto& entry) { return entry.second.use_count() == 1; });
    std::shared_ptr<Pool>& pool = m_addressPools[address];
    if (!pool) pool = std::make_shared<Pool>(m_maxPerAddress);
    reservation.m_pools = {pool, m_totalPool};
    return reservation;
  }

 private:
  std::int64_t m_maxPerAddress;
  std::unordered_map<std::string, std::shared_ptr<Pool>> m_addressPools;
  std::shared_ptr<Pool> m_totalPool;
};

}  // namespace Viza
