#pragma once
#include "engine/draw/image.h"

namespace Viza {

/// Darkens the lobby until it is ready. Its image is on the same object.
class MainCover : public Component {
 public:
  /// Shows or hides the cover. With `fast`, it doesn't fade.
  void SetOn(bool value, bool fast);
  bool IsOn() const { return on; }
  bool Closed() const { return !image->IsEnabled(); }

  void OnCreated() override;
  void OnFrame() override;

 private:
  void UpdateCoverAlpha(float alpha);

  Ref<Image> image;
  bool on = false;
  COMPONENT(MainCover, Component)
};

}  // namespace Viza
