#pragma once
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "core/images/cloud_sprite.h"
#include "core/objects/persistent_singleton.h"

namespace Viza {

/// One CloudSprite for each key, for the whole run.
class CloudSpriteCache : public PersistentSingleton<CloudSpriteCache> {
 public:
  /// From memory or this device; null when it is on neither.
  std::shared_ptr<CloudSprite> GetLocalSprite(const std::string& key);
  /// At once, and perhaps without its picture: what is missing or may have changed is on its way.
  std::shared_ptr<CloudSprite> GetCloudSprite(const std::string& key);
  /// Looks for a newer version of a picture that is here.
  void CheckRevision(const std::string& key);
  void Preloading(std::span<const std::string_view> keys);

 private:
  std::map<std::string, std::shared_ptr<CloudSprite>> _cache;
};

}  // namespace Viza
