#pragma once
#include <string>

#include "engine/component.h"
#include "engine/draw/image.h"

namespace Viza {

class CloudSprite;

/// Shows pictures from the content server on an image of the interface.
class CloudSpriteBinder {
 public:
  explicit CloudSpriteBinder(Image* target);
  CloudSpriteBinder(Component* host, Image* target) : _host(host), _target(target) {}
  ~CloudSpriteBinder() { _routine.Stop(); }
  CloudSpriteBinder(const CloudSpriteBinder&) = delete;

  /// Shows the picture. Hides the image while the picture isn't loaded, also if loading fails. Doesn't change
  /// the image if the key is empty, or if the server has already denied access to the picture.
  void Bind(const std::string& key);
  /// Shows the picture if a copy is stored on this device. Otherwise the image doesn't change, and the
  /// picture is downloaded for the next time.
  void SetTheme(const std::string& key);
  /// The key of the picture that Bind has shown; empty if there is none.
  const std::string& BoundKey() const { return _shownKey; }

 private:
  Routine SetBanner(std::string key);
  void Show(const CloudSprite& sprite);

  Ref<Component> _host;
  Ref<Image> _target;
  RoutineHandle _routine;
  std::string _shownKey;
};

}  // namespace Viza
