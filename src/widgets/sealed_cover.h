#pragma once
#include "engine/draw/label.h"
#include "player/badges/sealed_contents_component.h"

namespace Viza {

/// Covers a feature that the player can see but not use yet, and shows how to open it.
class SealedCover : public SealedContentsComponent {
 protected:
  void SetUnsealed() override { Object().SetActive(false); }
  void SetSealed() override;

 private:
  void OnTapped();
  Ref<Label> unlockText;  // can be null
  COMPONENT(SealedCover, SealedContentsComponent, unlockText, OnTapped)
};

}  // namespace Viza
