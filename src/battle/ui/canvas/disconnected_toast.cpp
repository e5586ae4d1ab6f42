#include "battle/ui/canvas/disconnected_toast.h"

#include "engine/format.h"
#include "texts/battle.h"

namespace Viza {

REGISTER_COMPONENT(DisconnectedToast);

void DisconnectedToast::Update(int seconds) {
  if (seconds == m_shownSeconds) return;
  m_shownSeconds = seconds;
  if (seconds != kNotPaused) {
    const std::string_view all = Texts::opponentDisconnectedToastText();  // the second line counts down
    text->text = seconds == kUnknownTime ? std::string(all.substr(0, all.find('\n'))) : Format(all, seconds);
    Object().SetActive(true);
  }
  animator->SetBool("Close", seconds == kNotPaused);  // `Close` starts the animation that hides the toast
}

}  // namespace Viza
