#pragma once
#include <string>

#include "engine/component.h"
#include "engine/draw/image.h"

namespace Viza {

class CloudSprite;

/// Puts pictures of the content server on an image of the interface.
class CloudSpriteBinder {
 public:
  explicit CloudSpriteBinder(Image* target);
  CloudSpriteBinder(Component* host, Image* target) : _host(host), _target(target) {}
  ~CloudSpriteBinder() { _routine.Stop(); }
  CloudSpriteBinder(const CloudSpriteBinder&) = delete;

  /// Hides the image until the key's picture is there; it stays hidden when that does not come.
  void Bind(const std::string& key);
  /// Shows the picture at once if this device has it. If not, the image stays as it is until the next time.
  void SetTheme(const std::string& key);
  /// The key whose picture is shown; empty while there is none.
  const std::string& BoundKey() const { return _boundKey; }

 private:
  Routine SetBanner(std::string key);
  void Show(const CloudSprite& sprite);

  Ref<Component> _host;
  Ref<Image> _target;
  RoutineHandle _routine;
  std::string _boundKey;
};

}  // namespace Viza
