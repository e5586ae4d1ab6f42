#include "core/images/cloud_sprite_binder.h"

#include "core/images/cloud_sprite_cache.h"

namespace Viza {

CloudSpriteBinder::CloudSpriteBinder(Image* target)
    : CloudSpriteBinder(CloudSpriteCache::instance(), target) {}

void CloudSpriteBinder::Bind(const std::string& key) {
  if (key.empty()) return;
  _routine.Stop();
  if (_host) _host->StartRoutine(SetBanner(key), _routine);
}

/// Shows the copy on this device first, as the check for a newer one may take long.
Routine CloudSpriteBinder::SetBanner(std::string key) {
  _shownKey.clear();
  const auto sprite = CloudSpriteCache::instance()->GetCloudSprite(key);
  if (!sprite->Picture() && sprite->LastError() != CloudSprite::Error::None) co_return;
  Show(*sprite);
  co_await Until{[sprite] { return !sprite->IsBusy(); }};
  Show(*sprite);
}

void CloudSpriteBinder::Show(const CloudSprite& sprite) {
  const bool isLoaded = static_cast<bool>(sprite.Picture());
  _shownKey = isLoaded ? sprite.Key() : "";
  if (!_target) return;
  if (isLoaded) _target->sprite = sprite.Picture();
  _target->SetEnabled(isLoaded);
}

void CloudSpriteBinder::SetTheme(const std::string& key) {
  if (key.empty()) return;
  CloudSpriteCache& cache = *CloudSpriteCache::instance();
  const auto local = cache.GetLocalSprite(key);
  if (!local || !local->Picture()) {
    cache.GetCloudSprite(key);
    return;
  }
  if (_target) _target->sprite = local->Picture();
  cache.CheckRevision(key);
}

}  // namespace Viza
