#pragma once
#include "core/images/cloud_sprite_binder.h"
#include "lobby/chat/clan_message_component.h"

namespace Viza {

class SimpleViza;

/// Shows that a member has got a new legendary tower or the season pass.
class BoastMessageComponent : public ClanMessageComponent {
 public:
  void OnCreated() override;

 protected:
  void Show(const ClanMessage& message) override;

 private:
  Ref<Label> senderLabel, descText;
  Ref<SimpleViza> normalTower;
  Ref<SceneObject> passQuorin;
  Ref<Image> seasonBannerImage;
  std::unique_ptr<CloudSpriteBinder> m_bannerBinder;
  COMPONENT(BoastMessageComponent, ClanMessageComponent, senderLabel, descText, normalTower, passQuorin,
            seasonBannerImage)
};

}  // namespace Viza
