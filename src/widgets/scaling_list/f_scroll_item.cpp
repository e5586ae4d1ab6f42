#include "widgets/scaling_list/f_scroll_item.h"

namespace Viza {

REGISTER_COMPONENT(FScrollItem);

void FScrollItem::UpdateItem(float factor) {
  for (const auto& logic : scrollLogics) logic->OnUpdate(factor);
  if (factor < VIEWFACTOR) return;
  if (!std::exchange(m_hasBeenViewed, true) && OnViewSucceed) OnViewSucceed();
  for (const auto& logic : scrollLogics) logic->OnItemViewed();
}

}  // namespace Viza
