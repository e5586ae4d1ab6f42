#include "battle/ui/canvas/disconnected_toast.h"

#include "engine/format.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(DisconnectedToast);

void DisconnectedToast::Show(int seconds) {
  if (seconds == m_shownSeconds) return;
  m_shownSeconds = seconds;
  text->text = Format(Texts::opponentDisconnectedToastText(), seconds);
  if (seconds > 0) Object().SetActive(true);
  animator->SetBool("Close", seconds == 0);  // its animation then hides it
}

}  // namespace Viza
