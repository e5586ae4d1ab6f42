#include "core/images/cloud_sprite_cache.h"

#include "engine/log.h"

namespace Viza {

std::shared_ptr<CloudSprite> CloudSpriteCache::GetLocalSprite(const std::string& key) {
  if (const auto found = _cache.find(key); found != _cache.end()) {
    Log("Get from Cache. " + key);
    return found->second;
  }
  auto loaded = CloudSprite::LoadFromFile(key);
  if (loaded) _cache.emplace(key, loaded);
  return loaded;
}

void CloudSpriteCache::CheckRevision(const std::string& key) {
  const auto found = _cache.find(key);
  if (found == _cache.end() || !found->second->Picture()) return;
  StartRoutine(found->second->CheckRevision(), found->second->m_routine);
}

std::shared_ptr<CloudSprite> CloudSpriteCache::GetCloudSprite(const std::string& key) {
  auto sprite = GetLocalSprite(key);
  if (!sprite) sprite = _cache.emplace(key, std::make_shared<CloudSprite>(key)).first->second;
  if (sprite->Picture()) {
    CheckRevision(key);
  } else if (!sprite->IsBusy() && sprite->LastError() != CloudSprite::Error::AccessDenied) {
    sprite->m_error = CloudSprite::Error::None;
    StartRoutine(sprite->GetRevisionAndDownload(), sprite->m_routine);
  }
  return sprite;
}

void CloudSpriteCache::Preloading(std::span<const std::string_view> keys) {
  for (const std::string_view key : keys) GetCloudSprite(std::string(key));
}

}  // namespace Viza
