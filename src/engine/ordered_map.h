#pragma once
#include <cstddef>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/using_engine.h"

namespace Engine {

/// A map that keeps the order in which keys were added. Adding or erasing an entry can move the others in
/// memory. Loops may change the values, but not the keys.
template <class Key, class Value>
class OrderedMap {
 public:
  using Entry = std::pair<Key, Value>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) (*this)[entry.first] = entry.second;
  }

  /// Returns the value of a key. If the key is missing, adds it at the end.
  Value& operator[](const Key& key) {
    const auto [place, isNew] = m_indices.try_emplace(key, m_entries.size());
    if (isNew) m_entries.emplace_back(key, Value{});
    return m_entries[place->second].second;
  }

  /// Returns the value of a key, or null.
  Value* Find(const Key& key) {
    const auto found = m_indices.find(key);
    return found == m_indices.end() ? nullptr : &m_entries[found->second].second;
  }
  const Value* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool Contains(const Key& key) const { return m_indices.contains(key); }

  void Erase(const Key& key) {
    const auto found = m_indices.find(key);
    if (found == m_indices.end()) return;
    const std::size_t gap = found->second;
    m_indices.erase(found);
    m_entries.erase(m_entries.begin() + static_cast<std::ptrdiff_t>(gap));
    for (auto& [_, index] : m_indices)
      if (index > gap) --index;
  }

  void Clear() {
    m_entries.clear();
    m_indices.clear();
  }

  std::size_t Size() const { return m_entries.size(); }
  bool IsEmpty() const { return m_entries.empty(); }

  auto begin() { return m_entries.begin(); }
  auto end() { return m_entries.end(); }
  auto begin() const { return m_entries.begin(); }
  auto end() const { return m_entries.end(); }

  /// Maps are equal if they have the same entries in the same order.
  bool operator==(const OrderedMap& other) const { return m_entries == other.m_entries; }

 private:
  std::vector<Entry> m_entries;
  std::unordered_map<Key, std::size_t> m_indices;
};

}  // namespace Engine
