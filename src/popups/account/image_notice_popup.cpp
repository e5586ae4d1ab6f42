/*
 * Shows an announcement's images in the given language, and its link button if it has one.
 * OnCreated makes the binders that SetPopup uses, so it has to run first. SetButton stores the
 * address that OnLinkButtonClick opens later.
 */
#include "popups/account/image_notice_popup.h"

#include "engine/device/screen.h"

namespace Viza {

REGISTER_COMPONENT(ImageNoticePopup);

void ImageNoticePopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
  m_titleBinder = std::make_unique<CloudSpriteBinder>(this, titleImage.Get());
  m_bgBinder = std::make_unique<CloudSpriteBinder>(this, bgImage.Get());
  m_linkButtonBinder = std::make_unique<CloudSpriteBinder>(this, linkButton.Get());
}

void ImageNoticePopup::SetPopup(const ImageNotice& notice, VimoLanguage language) {
  m_titleBinder->Bind(notice.GetTitleSpriteName(language));
  m_bgBinder->Bind(notice.GetBgSpriteName(language));
  SetButton(notice.GetLinkButton());
}

// Null means that there is no link. The stored address is then cleared too, so none remains from
// an earlier notice.
void ImageNoticePopup::SetButton(const ImageNotice::Button* button) {
  linkButton->Object().SetActive(button != nullptr);
  m_linkURL = button ? button->linkURL : "";
  if (!button) return;
  linkButton->Object().SetSize({button->width, button->height});
  linkButton->Object().SetLocalPosition({button->x, button->y});
  m_linkButtonBinder->Bind(button->cloudSprite);
}

void ImageNoticePopup::OnLinkButtonClick() {
  if (!m_linkURL.empty()) OpenAddress(m_linkURL);
}

void ImageNoticePopup::Preview() {
  // With null, SetButton returns before it uses its binder. The sprites below are set directly, so
  // the preview needs no binders.
  SetButton(nullptr);
  titleImage->sprite = "remote/notice_clan_title_english";
  bgImage->sprite = "remote/notice_clan_bg_english";
}

}  // namespace Viza
