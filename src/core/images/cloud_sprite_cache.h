#pragma once
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "core/images/cloud_sprite.h"
#include "core/objects/persistent_singleton.h"

namespace Viza {

/// Keeps one CloudSprite for each key until the program ends.
class CloudSpriteCache : public PersistentSingleton<CloudSpriteCache> {
 public:
  /// Returns the sprite from memory or from this device. Null if it is in neither.
  std::shared_ptr<CloudSprite> GetLocalSprite(const std::string& key);
  /// Returns the sprite at once. If its picture is missing or outdated, it is downloaded in the background.
  std::shared_ptr<CloudSprite> GetCloudSprite(const std::string& key);
  /// Checks for a newer version of a loaded picture, and downloads it.
  void CheckRevision(const std::string& key);
  void Preloading(std::span<const std::string_view> keys);

 private:
  std::map<std::string, std::shared_ptr<CloudSprite>> _cache;
};

}  // namespace Viza
