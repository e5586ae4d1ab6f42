/*
 * Fills the pass popup from the current season in OnEnabled(), then updates the countdown in each
 * frame and closes once the season's end has passed. OnCreated() must run first, since it makes
 * the binder that OnEnabled() uses for the banner.
 */
#include "popups/season/season_pass_quori_popup.h"

#include "core/content/example_content.h"
#include "engine/device/assets.h"
#include "engine/format.h"
#include "rules/global_common.h"
#include "rules/title_data.h"
#include "texts/season.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(SeasonPassQuoriPopup);

void SeasonPassQuoriPopup::OnCreated() {
  Popup::OnCreated();
  m_bannerBinder = std::make_unique<CloudSpriteBinder>(this, banner.Get());
}

/// Returns the command that starts the game and gives the player the pass.
static std::string_view FreePassCommand() {
  return GetAssetFolders().isInstalled ? "tower-quorin --season-pass free"
                                       : "make play ARGS='--season-pass free'";
}

void SeasonPassQuoriPopup::OnEnabled() {
  const Season& season = TitleData::instance().season();
  titleLabel->text = Format(Texts::passQuori_title(), season.displayNumber);
  descMessageLabel->text = Format(Texts::passQuori_unlockPremiumMessage(), season.displayNumber);
  // With an embedded server, the text contains the command that fits this kind of installation;
  // otherwise it is a fixed text.
  notForSaleLabel->text = GlobalCommon::hasEmbeddedServer
                              ? Format(Texts::passQuori_freeWithCommandFormat(), FreePassCommand())
                              : std::string(Texts::passQuori_freeOnServer());
  benefitBObject->SetActive(TitleData::instance().garage().misc.infCoop);
  m_bannerBinder->Bind(season.banner.passQuoriPopupTitle);
  m_endsAt = TimeHelper::ToTimestamp(season.EndDate());
}

void SeasonPassQuoriPopup::OnFrame() {
  // The comparison is strict, so the popup is still open in the second in which m_endsAt equals
  // the current time.
  if (m_endsAt < TimeHelper::NowTimestamp()) return Close();
  timerLabel->text = Texts::GetExpiredText(m_endsAt);
}

void SeasonPassQuoriPopup::Preview() {
  LoadExampleContent();
  OnEnabled();
}
void SeasonPassQuoriPopup::PreviewWithoutServer() {
  GlobalCommon::hasEmbeddedServer = true;
  Preview();
}

}  // namespace Viza
