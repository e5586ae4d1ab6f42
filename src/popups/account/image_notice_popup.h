#pragma once
#include <memory>

#include "core/images/cloud_sprite_binder.h"
#include "core/popups/popup.h"
#include "engine/ui/button.h"
#include "rules/notice.h"

namespace Viza {

/// Shows the images of an announcement, and a link button if the announcement has one.
class ImageNoticePopup : public Popup {
 public:
  void SetPopup(const ImageNotice& notice, VimoLanguage language);
  void OnLinkButtonClick();

  void OnCreated() override;
  void Preview();

 private:
  void SetButton(const ImageNotice::Button* button);

  Ref<Image> titleImage, bgImage;
  Ref<Button> linkButton;
  std::unique_ptr<CloudSpriteBinder> m_titleBinder, m_bgBinder, m_linkButtonBinder;
  std::string m_linkURL;
  COMPONENT(ImageNoticePopup, Popup, titleImage, bgImage, linkButton, OnLinkButtonClick, Preview)
};

}  // namespace Viza
