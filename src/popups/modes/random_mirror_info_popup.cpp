#include "popups/modes/random_mirror_info_popup.h"

namespace Viza {

REGISTER_COMPONENT(RandomMirrorInfoPopup);

void RandomMirrorInfoPopup::SetText(std::string_view first, std::string_view second) {
  text1->text = first;
  text2->text = second;
}

}  // namespace Viza
