#pragma once
#include <memory>

#include "core/images/cloud_sprite_binder.h"
#include "core/popups/popup.h"
#include "engine/draw/label.h"

namespace Viza {

/// Shows the benefits of the season pass, and how players can get it without an app store.
class SeasonPassQuoriPopup : public Popup {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void Preview();
  void PreviewWithoutServer();

 private:
  Ref<Label> titleLabel, descMessageLabel, notForSaleLabel, timerLabel;
  Ref<SceneObject> benefitBObject;
  Ref<Image> banner;
  std::int32_t m_endsAt = 0;  // when the season ends, in Unix seconds
  std::unique_ptr<CloudSpriteBinder> m_bannerBinder;
  COMPONENT(SeasonPassQuoriPopup, Popup, titleLabel, descMessageLabel, notForSaleLabel, timerLabel,
            benefitBObject, banner, Preview, PreviewWithoutServer)
};

}  // namespace Viza
