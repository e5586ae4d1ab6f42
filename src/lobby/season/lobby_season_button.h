#pragma once
#include <memory>

#include "core/images/cloud_sprite_binder.h"
#include "engine/draw/label.h"
#include "engine/ui/slider.h"

namespace Viza {

/// The season on the battle page: the crowns up to the next tier. Between two seasons it only says so.
class LobbySeasonButton : public Component {
 public:
  void OnCreated() override;
  void OnStarted() override;
  void OnLateFrame() override;
  void OnClicked();

 private:
  Routine BindWhenReady();
  void UpdateCrowns();

  Ref<SceneObject> openObj, closeObj;
  Ref<Image> banner;
  Ref<Label> openedTitleLabel, crownsLabel;
  Ref<Slider> slider;
  std::unique_ptr<CloudSpriteBinder> m_bannerBinder;
  COMPONENT(LobbySeasonButton, Component, openObj, closeObj, banner, openedTitleLabel, crownsLabel, slider,
            OnClicked)
};

}  // namespace Viza
