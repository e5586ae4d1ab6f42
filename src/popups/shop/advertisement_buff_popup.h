#pragma once
#include <vector>

#include "core/popups/popup.h"

namespace Viza {

class AdvertisementBuffListView;

/// The battle buffs that the player can switch on by watching an advertisement.
class AdvertisementBuffPopup : public Popup {
 public:
  void OpenByManager() override;
  void Preview();

 private:
  std::vector<Ref<AdvertisementBuffListView>> views;  // one for each kind
  COMPONENT(AdvertisementBuffPopup, Popup, views, Preview)
};

}  // namespace Viza
