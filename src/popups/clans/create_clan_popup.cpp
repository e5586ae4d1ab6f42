#include "popups/clans/create_clan_popup.h"

#include "core/popups/alert_popup.h"
#include "core/popups/toast_message.h"
#include "player/player_data.h"
#include "popups/clans/clan_badge_popup.h"
#include "popups/clans/clan_request.h"
#include "popups/clans/clan_settings_form.h"
#include "rules/constants/lobby.h"
#include "texts/clans.h"
#include "texts/failures.h"
#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(CreateClanPopup);

void CreateClanPopup::OnCreated() {
  Popup::OnCreated();
  nameField->limit = Constants::ClanNameCharacterLimit;
}

void CreateClanPopup::OpenByManager() {
  Popup::OpenByManager();
  m_setupBadge = false;
  badge->Bind(0, kWhite);
  nameField->SetSilently("");
  OnNameFieldValueChanged();
  settingsForm->Show({});
  coinCostLabel->text = Texts::GetCommonInt(Constants::CreateClanCost);
}

void CreateClanPopup::OnNameFieldValueChanged() { ShowLength(*nameField, *nameCharCountLabel); }

void CreateClanPopup::OnEditBadgeButtonClicked() {
  Spotlight::sceneCommand()->OpenPopup<ClanBadgePopup>([this](ClanBadgePopup& popup) {
    m_setupBadge = true;
    popup.SetPrevious(*badge);
    popup.Saved.Add(this, [this](int emblemIndex, Colour colour) { badge->Bind(emblemIndex, colour); });
  });
}

void CreateClanPopup::OnCreateButtonClicked() {
  ToastMessage& toast = *ToastMessage::instance();
  if (nameField->Text().empty()) return toast.ShowMessageWithSound(Texts::toastInputClanName());
  if (!m_setupBadge) return toast.ShowMessageWithSound(Texts::toastSetupClanBadge());
  if (PlayerData::instance().Coins() < Constants::CreateClanCost)
    return AlertPopup::Open(Texts::clan_Popup_failedCreateTitle(), Texts::alertPopupFailedWithCoin());
  CreateClanArgs args;
  settingsForm->WriteTo(args);
  args.name = nameField->Text();
  args.emblemIndex = badge->EmblemIndex();
  args.emblemColor = badge->EmblemColor();
  RunClanRequest([&](auto... callbacks) { return ClanComponent::Create(args, callbacks...); },
                 [self = Ref<Popup>(this)] { CloseSafely(self.Get()); });
}

}  // namespace Viza
