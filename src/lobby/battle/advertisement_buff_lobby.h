#pragma once
#include <vector>

#include "engine/component_type.h"

namespace Viza {

class AdvertisementBuffIcon;

/// The battle buffs that run now, and the badge that tells of those that could.
class AdvertisementBuffLobby : public Component {
 public:
  void Bind();
  void OnFrame() override;
  void Preview();

 private:
  std::vector<Ref<AdvertisementBuffIcon>> buffIcons;  // one for each kind
  std::vector<bool> m_availables;                     // when last looked at
  COMPONENT(AdvertisementBuffLobby, Component, buffIcons, Preview)
};

}  // namespace Viza
