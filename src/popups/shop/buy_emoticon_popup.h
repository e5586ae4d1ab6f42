/*
 * Declares a confirmation popup that buys nothing itself: the caller picks the emoticon with
 * SetPopup and reacts to onYes.
 */
#pragma once
#include "core/popups/popup.h"
#include "rules/rewards/emoticon_types.h"
#include "widgets/emoticons/ui_shop_emoticon.h"

namespace Viza {

/// Asks for confirmation before buying an emoticon.
class BuyEmoticonPopup : public Popup {
 public:
  // Handlers added from code are removed in CloseByManager, so they have to be added for each
  // opening.
  Event<> onYes;

  void SetPopup(Emoticon::Types emoticonType) { uiEmoticon->Bind(emoticonType); }
  void OnYes();
  void OnCloseButtonPressed() { Close(); }

  void OnCreated() override;
  void CloseByManager() override;
  void Preview() { SetPopup(Emoticon::Types::meow_coffee); }

 private:
  Ref<UIShopEmoticon> uiEmoticon;
  COMPONENT(BuyEmoticonPopup, Popup, uiEmoticon, OnYes, OnCloseButtonPressed, Preview)
};

}  // namespace Viza
