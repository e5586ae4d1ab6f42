#include "widgets/sealed_cover.h"

#include "core/popups/toast_message.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(SealedCover);

void SealedCover::OnTapped() {
  ToastMessage::instance()->ShowMessageWithSound(Texts::naviBar_sealedContents());
}

}  // namespace Viza
