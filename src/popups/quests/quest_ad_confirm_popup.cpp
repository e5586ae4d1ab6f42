#include "popups/quests/quest_ad_confirm_popup.h"

#include "engine/format.h"
#include "texts/quests.h"

namespace Viza {

REGISTER_COMPONENT(QuestAdConfirmPopup);

void QuestAdConfirmPopup::Preview() {
  SetPopup(Texts::questRefreshAdPopup_Title(), Format(Texts::questRefreshAdPopup_Desc(), 2));
}

}  // namespace Viza
