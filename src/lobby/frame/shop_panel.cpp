#include "lobby/frame/shop_panel.h"

namespace Viza {

REGISTER_COMPONENT(ShopPanel);

}  // namespace Viza
