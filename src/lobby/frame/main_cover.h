#pragma once
#include "engine/draw/image.h"

namespace Viza {

/// A dark veil over the lobby until that is ready. It stands beside its image.
class MainCover : public Component {
 public:
  /// `fast`: without the fade.
  void SetOn(bool value, bool fast);
  bool IsOn() const { return on; }
  bool Closed() const { return !image->Enabled(); }

  void OnCreated() override;
  void OnFrame() override;

 private:
  void UpdateCoverAlpha(float alpha);

  Ref<Image> image;
  bool on = false;
  COMPONENT(MainCover, Component)
};

}  // namespace Viza
