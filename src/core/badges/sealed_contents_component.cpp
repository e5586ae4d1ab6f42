#include "core/badges/sealed_contents_component.h"

#include "core/app_service.h"
#include "core/badges/sealed_contents_manager.h"

namespace Viza {

REGISTER_COMPONENT(ActivationUnsealedContents);

void SealedContentsComponent::OnCreated() {
  if (AppService::SealedContents().Enroll(this)) Setup();
}
void SealedContentsComponent::OnDestroyed() {
  if (AppService::IsValueCreated()) AppService::SealedContents().Release(this);
}
void SealedContentsComponent::Setup() {
  if (AppService::SealedContents().IsUnsealed(m_contentsType).Confirmed()) {
    SetUnsealed();
  } else {
    SetSealed();
  }
}

}  // namespace Viza
