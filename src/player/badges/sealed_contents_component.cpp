#include "player/badges/sealed_contents_component.h"

#include "player/badges/sealed_contents_manager.h"

namespace Viza {

REGISTER_COMPONENT(ActivationUnsealedContents);

void SealedContentsComponent::OnCreated() {
  if (SealedContentsManager::instance().Enroll(this)) Setup();
}
void SealedContentsComponent::OnDestroyed() { SealedContentsManager::instance().Release(this); }
void SealedContentsComponent::Setup() {
  if (SealedContentsManager::instance().IsUnsealed(m_contentsType).Confirmed()) {
    SetUnsealed();
  } else {
    SetSealed();
  }
}

}  // namespace Viza
