#include "core/images/cloud_sprite_binder.h"

#include "core/images/cloud_sprite_cache.h"

namespace Viza {

CloudSpriteBinder::CloudSpriteBinder(Image* target)
    : CloudSpriteBinder(CloudSpriteCache::instance(), target) {}

void CloudSpriteBinder::Bind(const std::string& key) {
  if (key.empty()) return;
  _routine.Stop();
  if (_host) _host->Start(SetBanner(key), _routine);
}

Routine CloudSpriteBinder::SetBanner(std::string key) {
  _boundKey.clear();
  const auto sprite = CloudSpriteCache::instance()->GetCloudSprite(key);
  if (!sprite->Picture() && sprite->LastError() != CloudSprite::Error::None) co_return;
  if (_target) _target->SetEnabled(false);
  co_await Until{[sprite] { return !sprite->IsBusy(); }};
  if (!sprite->Picture()) co_return;
  _boundKey = key;
  if (!_target) co_return;
  _target->sprite = sprite->Picture();
  _target->SetEnabled(true);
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
