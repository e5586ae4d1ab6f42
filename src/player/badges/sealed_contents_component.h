#pragma once
#include "engine/component_type.h"
#include "rules/player_types.h"

namespace Viza {

/// A view that looks different until its feature is open and has been announced.
class SealedContentsComponent : public Component {
 public:
  SealedContentsTypes m_contentsType{};

  /// Updates the view to the feature's current state.
  void Setup();
  void OnCreated() override;
  void OnDestroyed() override;

 protected:
  virtual void SetUnsealed() {}
  virtual void SetSealed() {}
  COMPONENT(SealedContentsComponent, Component, m_contentsType)
};

/// Hides an object until the feature is open and has been announced. The object is `activeTarget`, or the
/// component's own object if that isn't set.
class ActivationUnsealedContents : public SealedContentsComponent {
 protected:
  void SetUnsealed() override { Show(true); }
  void SetSealed() override { Show(false); }

 private:
  void Show(bool shown) { (activeTarget ? *activeTarget : Object()).SetActive(shown); }
  Ref<SceneObject> activeTarget;
  COMPONENT(ActivationUnsealedContents, SealedContentsComponent, activeTarget)
};

}  // namespace Viza
