/*
 * Stores values under their type's name and then their key, in one map for all scenes of a world.
 */
#include "core/scenes/scene_cache.h"

#include "engine/clock.h"

namespace Viza {

PerWorld<std::map<std::string, SceneCache::Entries, std::less<>>> SceneCache::m_cache;

// The limit is inclusive: data stored at 1000 for 300 seconds is valid at 1300, but not at 1301.
bool SceneCache::SceneCacheInfo::CheckValid() const {
  return World::Current().GetClock().UnixSeconds() - Timestamp <= m_validSeconds;
}
void SceneCache::Store(std::string_view type, std::string_view key, std::any data, int validSeconds) {
  const std::int32_t now = World::Current().GetClock().UnixSeconds();
  (*m_cache)[std::string(type)].insert_or_assign(std::string(key),
                                                 SceneCacheInfo{now, std::move(data), validSeconds});
}
// Also returns expired entries, since TryGet copies their data before it checks the time.
const SceneCache::SceneCacheInfo* SceneCache::Find(std::string_view type, std::string_view key) const {
  const auto entries = m_cache->find(type);
  if (entries == m_cache->end()) return nullptr;
  const auto found = entries->second.find(key);
  return found == entries->second.end() ? nullptr : &found->second;
}
void SceneCache::Clear() { m_cache->clear(); }

}  // namespace Viza
