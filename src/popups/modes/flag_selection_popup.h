#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/ui/recycling_list.h"

namespace Viza {

class FlagList : public RecyclingList {
 public:
  void OnCreated() override;
  void UpdateViewsHolder(ViewsHolder& holder) override;
  COMPONENT(FlagList, RecyclingList)
};

/// Lets the player choose a flag. It is displayed and saved immediately. When the popup closes, leaderboards
/// are loaded again.
class FlagSelectionPopup : public Popup {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void CloseByManager() override;

 private:
  void ShowFlag();

  Ref<Image> countryFlag;
  Ref<FlagList> flags;
  std::string m_initialCountryCode;
  COMPONENT(FlagSelectionPopup, Popup, countryFlag, flags)
};

}  // namespace Viza
