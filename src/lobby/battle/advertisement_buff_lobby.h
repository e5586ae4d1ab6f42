#pragma once
#include <vector>

#include "engine/component_type.h"

namespace Viza {

class AdvertisementBuffIcon;

/// Shows the active advertisement buffs, and updates the badge for those that could be activated.
class AdvertisementBuffLobby : public Component {
 public:
  void Bind();
  void OnFrame() override;
  void Preview();

 private:
  std::vector<Ref<AdvertisementBuffIcon>> buffIcons;  // one for each kind
  std::vector<bool> m_availables;                     // which kinds could be activated at the last check
  COMPONENT(AdvertisementBuffLobby, Component, buffIcons, Preview)
};

}  // namespace Viza
