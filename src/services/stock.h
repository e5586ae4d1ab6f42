#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>

namespace Viza {

/// Something that there is only so much of, until it is given back: for each address, and for all together.
class Stock {
  using Taken = std::atomic<std::int64_t>;

 public:
  Stock(std::int64_t ofAddress, std::int64_t ofAll) : m_ofAddress(ofAddress), m_ofAll(ofAll) {}

  /// What one has of it; gives all back when it goes, in whatever thread. One that nobody has handed out
  /// takes without an end.
  class Share {
   public:
    Share() = default;
    Share(Share&& other) noexcept { *this = std::move(other); }
    Share& operator=(Share&& other) noexcept {
      std::swap(m_here, other.m_here);
      std::swap(m_all, other.m_all);
      std::swap(m_size, other.m_size);
      return *this;
    }
    ~Share() { GiveBack(m_size); }

    /// False when there isn't so much left; then nothing is taken.
    bool Take(std::int64_t more) {
      if (!m_here) return true;
      if (*m_here + more > m_mostHere || *m_all + more > m_mostOfAll) return false;
      GiveBack(-more);
      return true;
    }
    void GiveBack(std::int64_t less) {
      if (!m_here) return;
      *m_here -= less;
      *m_all -= less;
      m_size -= less;
    }

   private:
    friend class Stock;
    std::shared_ptr<Taken> m_here, m_all;
    std::int64_t m_mostHere = 0, m_mostOfAll = 0, m_size = 0;
  };

  /// An empty share. Whoever asks from the services' own process has no address, and isn't counted.
  Share For(const std::string& address) {
    Share share;
    if (address.empty()) return share;
    std::erase_if(m_taken, [](const auto& entry) { return entry.second.use_count() == 1; });
    std::shared_ptr<Taken>& here = m_taken[address];
    if (!here) here = std::make_shared<Taken>();
    share.m_here = here;
    share.m_all = m_all;
    share.m_mostHere = m_ofAddress;
    share.m_mostOfAll = m_ofAll;
    return share;
  }

 private:
  std::int64_t m_ofAddress, m_ofAll;
  std::unordered_map<std::string, std::shared_ptr<Taken>> m_taken;
  std::shared_ptr<Taken> m_all = std::make_shared<Taken>();
};

}  // namespace Viza
