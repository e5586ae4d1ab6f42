#include "popups/season/season_pass_quori_popup.h"

#include "core/content/example_content.h"
#include "engine/format.h"
#include "rules/title_data.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(SeasonPassQuoriPopup);

void SeasonPassQuoriPopup::OnCreated() {
  Popup::OnCreated();
  m_bannerBinder = std::make_unique<CloudSpriteBinder>(this, banner.Get());
}

void SeasonPassQuoriPopup::OnEnabled() {
  const Season& season = TitleData::instance().season();
  titleLabel->text = Format(Texts::passQuori_title(), season.displayNumber);
  descMessageLabel->text = Format(Texts::passQuori_unlockPremiumMessage(), season.displayNumber);
  benefitBObject->SetActive(TitleData::instance().garage().misc.infCoop);
  m_bannerBinder->Bind(season.banner.passQuoriPopupTitle);
}

/// In the moment of the season's end: soon afterwards the content knows only the next one.
void SeasonPassQuoriPopup::OnFrame() {
  const Season& season = TitleData::instance().season();
  if (!season.ongoing()) return Close();
  timerLabel->text = Texts::GetExpiredText(TimeHelper::ToTimestamp(season.EndDate()));
}

void SeasonPassQuoriPopup::Preview() {
  LoadExampleContent();
  OnEnabled();
}

}  // namespace Viza
