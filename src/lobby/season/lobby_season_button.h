#pragma once
#include <memory>

#include "core/images/cloud_sprite_binder.h"
#include "engine/draw/label.h"
#include "engine/ui/slider.h"

namespace Viza {

/// Shows the season on the battle page, with the player's progress to its next tier. If no season is running,
/// shows a message instead.
class LobbySeasonButton : public Component {
 public:
  void OnCreated() override;
  void OnLateFrame() override;
  void OnClicked();

 private:
  void ShowTitleAndBanner();
  void UpdateCrowns();
  static int SeasonUnlockAtTier();
  void PreviewEnded();

  Ref<SceneObject> openObj, closeObj;
  Ref<Image> banner;
  Ref<Label> openedTitleLabel, crownsLabel;
  Ref<Slider> slider;
  std::unique_ptr<CloudSpriteBinder> m_bannerBinder;
  int m_crowns = 0;             // excludes crowns that are still flying to the button
  int m_shownContentHash = -1;  // hash code of the title data that is shown
  COMPONENT(LobbySeasonButton, Component, openObj, closeObj, banner, openedTitleLabel, crownsLabel, slider,
            OnClicked, PreviewEnded)
};

}  // namespace Viza
