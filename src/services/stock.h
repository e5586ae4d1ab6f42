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
  struct Shelf {
    explicit Shelf(std::int64_t most) : m_most(most) {}
    bool Has(std::int64_t more) const { return taken + more <= m_most; }
    std::atomic<std::int64_t> taken = 0;

   private:
    std::int64_t m_most;
  };

 public:
  Stock(std::int64_t ofAddress, std::int64_t ofAll)
      : m_ofAddress(ofAddress), m_all(std::make_shared<Shelf>(ofAll)) {}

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
      if (!m_here->Has(more) || !m_all->Has(more)) return false;
      GiveBack(-more);
      return true;
    }
    void GiveBack(std::int64_t less) {
      if (!m_here) return;
      m_here->taken -= less;
      m_all->taken -= less;
      m_size -= less;
    }

   private:
    friend class Stock;
    std::shared_ptr<Shelf> m_here, m_all;
    std::int64_t m_size = 0;
  };

  /// An empty share. Whoever asks from the services' own process has no address, and isn't counted.
  Share For(const std::string& address) {
    Share share;
    if (address.empty()) return share;
    std::erase_if(m_here, [](const auto& entry) { return entry.second.use_count() == 1; });
    std::shared_ptr<Shelf>& here = m_here[address];
    if (!here) here = std::make_shared<Shelf>(m_ofAddress);
    share.m_here = here;
    share.m_all = m_all;
    return share;
  }

 private:
  std::int64_t m_ofAddress;
  std::unordered_map<std::string, std::shared_ptr<Shelf>> m_here;  // by address
  std::shared_ptr<Shelf> m_all;
};

}  // namespace Viza
