#pragma once
#include <vector>

#include "core/popups/popup.h"

namespace Viza {

class AdvertisementBuffListView;

/// Lists the buffs that the player can activate by watching an advertisement.
class AdvertisementBuffPopup : public Popup {
 public:
  void OpenByManager() override;
  void Preview();

 private:
  std::vector<Ref<AdvertisementBuffListView>> views;  // one for each buff
  COMPONENT(AdvertisementBuffPopup, Popup, views, Preview)
};

}  // namespace Viza
