#pragma once
#include <any>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "engine/component_type.h"
#include "engine/world.h"

namespace Viza {

/// Keeps fetched data by type and key, each valid for some seconds. It is cleared when a scene ends.
class SceneCache {
 public:
  template <class T>
  void Set(std::string_view key, T data, int validSeconds = 300) {
    Store(ClassName<T>(), key, std::move(data), validSeconds);
  }
  /// Copies the data to `data`, even if it has expired. Returns false if it has expired or is missing.
  template <class T>
  bool TryGet(std::string_view key, T& data) const {
    const SceneCacheInfo* info = Find(ClassName<T>(), key);
    data = info ? std::any_cast<T>(info->Data) : T();
    return info && info->CheckValid();
  }
  void Clear();

 private:
  struct SceneCacheInfo {
    std::int32_t Timestamp;
    std::any Data;
    int m_validSeconds;
    bool CheckValid() const;
  };
  void Store(std::string_view type, std::string_view key, std::any data, int validSeconds);
  const SceneCacheInfo* Find(std::string_view type, std::string_view key) const;

  using Entries = std::map<std::string, SceneCacheInfo, std::less<>>;
  static PerWorld<std::map<std::string, Entries, std::less<>>> m_cache;  // shared by all scenes
};

}  // namespace Viza
