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
  /// Returns the sprite from memory, or loads it from a file on this device. Null if loading fails.
  std::shared_ptr<CloudSprite> GetLocalSprite(const std::string& key);
  /// Returns the sprite at once. Downloads a missing or outdated picture in the background. If the server has
  /// denied access to a missing picture, it isn't requested again.
  std::shared_ptr<CloudSprite> GetCloudSprite(const std::string& key);
  /// Downloads a newer version of a loaded picture, if there is one. Does nothing if the last check was less
  /// than `CloudSprite::diff` seconds ago.
  void CheckRevision(const std::string& key);
  void Preloading(std::span<const std::string_view> keys);

 private:
  std::map<std::string, std::shared_ptr<CloudSprite>> _cache;
};

}  // namespace Viza
