#pragma once
#include <string>
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"

namespace Viza {

class PhotonRegionButton : public Button {
 public:
  void SetRegion(const std::string& code);
  const std::string& Region() const { return m_region; }

 private:
  Ref<Label> buttonText;
  std::string m_region;
  COMPONENT(PhotonRegionButton, Button, buttonText)
};

/// Lets the player choose the region to connect to. The game then returns to the title screen and connects
/// again.
class RegionSelectionPopup : public Popup {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void Preview();

 private:
  void ShowRegions(const std::vector<std::string>& codes);
  static void OnClickRegion(const std::string& code);

  std::vector<Ref<PhotonRegionButton>> buttons;
  COMPONENT(RegionSelectionPopup, Popup, buttons, Preview)
};

/// Returns the region's name in the player's language, or its code if it has no name. Returns "-" for an
/// empty code.
std::string RegionName(std::string_view code);

}  // namespace Viza
