#include "lobby/deck/deck_panel.h"

namespace Viza {

REGISTER_COMPONENT(DeckPanel);

}  // namespace Viza
