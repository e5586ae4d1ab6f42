#pragma once
#include "player/badges/sealed_contents_component.h"

namespace Viza {

/// Lies over what the player can see but not yet use, and says so at a tap.
class SealedCover : public SealedContentsComponent {
 protected:
  void SetUnsealed() override { Object().SetActive(false); }
  void SetSealed() override { Object().SetActive(true); }

 private:
  void OnTapped();
  COMPONENT(SealedCover, SealedContentsComponent, OnTapped)
};

}  // namespace Viza
