/*
 * Lists the regions known to the online manager and changes to the one the player taps. Each time
 * the popup is enabled, ShowRegions assigns the codes to a fixed set of buttons. A tap asks for
 * confirmation first, and a yes passes the code to the online manager, which restarts the
 * connection.
 */
#include "popups/account/region_selection_popup.h"

#include "core/popups/yes_no_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/string_utils.h"
#include "player/session/online_manager.h"
#include "texts/account.h"
#include "texts/enum_texts.h"

namespace Viza {

REGISTER_COMPONENT(PhotonRegionButton);
REGISTER_COMPONENT(RegionSelectionPopup);

std::string RegionName(std::string_view code) {
  // Case is ignored, so "KR" and "kr" get the same name.
  for (const auto& [region, name] : kValues<PhotonRegion>)
    if (EqualsIgnoreCase(name, code)) return std::string(Texts::photonRegions[region]);
  return code.empty() ? "-" : std::string(code);
}

void PhotonRegionButton::SetRegion(const std::string& code) {
  m_region = code;
  buttonText->text = RegionName(code);
}

void RegionSelectionPopup::OnCreated() {
  Popup::OnCreated();
  // The handler reads the button's region at the time of the click, so it is added once and still
  // fits after ShowRegions assigns other codes.
  for (const Ref<PhotonRegionButton>& button : buttons)
    button->onClick.Add(this, [button = button.Get()] { OnClickRegion(button->Region()); });
}

void RegionSelectionPopup::OnEnabled() {
  // Without an online manager the buttons keep their previous state.
  if (const OnlineManager* online = OnlineManager::instance) ShowRegions(online->Regions());
}

void RegionSelectionPopup::ShowRegions(const std::vector<std::string>& codes) {
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    // Surplus buttons are hidden; codes beyond the last button are not shown.
    buttons[i]->Object().SetActive(i < codes.size());
    if (i >= codes.size()) continue;
    buttons[i]->SetRegion(codes[i]);
    // The region in use stays visible but cannot be chosen again.
    buttons[i]->interactable = codes[i] != OnlineManager::ConnectedRegion();
  }
}

void RegionSelectionPopup::OnClickRegion(const std::string& code) {
  Spotlight::sceneCommand()->OpenPopup<YesNoPopup>([&](YesNoPopup& popup) {
    popup.SetPopup(Texts::regionSelection(), Format(Texts::regionSelectionDesc(), RegionName(code)));
    // Copies the code, because the answer comes after this method has returned.
    popup.onYes.Add(&popup, [code] {
      OnlineManager::instance->ChooseRegionAndRestart(
          code,
          Format("RegionSelectionPopup::OnClickRegion {0}->{1}", OnlineManager::ConnectedRegion(), code));
    });
  });
}

void RegionSelectionPopup::Preview() { ShowRegions({"asia", "kr", "usw"}); }

}  // namespace Viza
