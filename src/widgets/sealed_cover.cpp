#include "widgets/sealed_cover.h"

#include "core/popups/toast_message.h"
#include "player/badges/sealed_contents_manager.h"

namespace Viza {

REGISTER_COMPONENT(SealedCover);

void SealedCover::SetSealed() {
  Object().SetActive(true);
  if (unlockText) unlockText->text = SealedContentsManager::instance().GetSealedText(m_contentsType);
}

void SealedCover::OnTapped() {
  ToastMessage::instance()->ShowMessageWithSound(
      SealedContentsManager::instance().GetSealedText(m_contentsType));
}

}  // namespace Viza
