/*
 * Fills a row of emoticons by position and forwards a tap on any of them to the bundle's own
 * callback.
 */
#include "widgets/emoticons/ui_equipped_emoticon_bundle.h"

#include "rules/rewards/emoticon_types.h"

namespace Viza {

REGISTER_COMPONENT(UIEquippedEmoticonBundle);

void UIEquippedEmoticonBundle::OnCreated() {
  for (const Ref<UIEmoticon>& slot : bundle)
    slot->Clicked = [this](UIEmoticon& clicked) {
      // This is the bundle's callback, read at the time of the tap, so it may be assigned after
      // OnCreated.
      if (Clicked) Clicked(clicked);
    };
}

void UIEquippedEmoticonBundle::Bind(std::span<const Emoticon::Types> types) {
  // Slots past the end of the list show the built-in emoticon with the same index, so Builtin
  // needs an entry for each slot.
  for (std::size_t slot = 0; slot < bundle.size(); ++slot)
    bundle[slot]->Bind(slot < types.size() ? types[slot] : Emoticon::Builtin[slot]);
}

}  // namespace Viza
