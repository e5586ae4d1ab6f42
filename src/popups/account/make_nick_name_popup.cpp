/*
 * Lets the player type or generate a nickname and pay for it. OpenMakeNickNamePopup checks the
 * diamonds, opens the popup and supplies its callbacks. While the player types, OnValueChanged
 * keeps the last allowed text and decides whether it can be confirmed. OnConfirm passes it to
 * BuyChangeNickname, after a diamond prompt if it isn't free, and the reply either closes the
 * popup or sets the price again.
 */
#include "popups/account/make_nick_name_popup.h"

#include "core/app_service.h"
#include "core/content/example_content.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/string_utils.h"
#include "player/backend/failure_text.h"
#include "player/backend/lobby_component.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "rules/constants/lobby.h"
#include "rules/naming.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"
#include "texts/account.h"
#include "texts/common.h"
#include "texts/failures.h"
#include "texts/shop.h"

namespace Viza {

REGISTER_COMPONENT(MakeNickNamePopup);

int MakeNickNamePopup::Price() { return TitleData::instance().garage().misc.diamondForChangeNickname; }

static bool IsNextNameChangeFree() {
  // A progress value of 0 makes the next change free; from 1 on, it costs diamonds.
  return PlayerData::instance().gameProgress.GetProgressValue(ProgressType::NicknameChanged) < 1;
}

void MakeNickNamePopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
  inputField->onChanged.Add(this, &MakeNickNamePopup::OnValueChanged);
}

void MakeNickNamePopup::SetPopup(bool isNewUser, const std::string& initialNickName,
                                 std::function<void(bool)> onSuccess, ErrorAction onError) {
  // Players without a name can't close the popup.
  const bool hasName = initialNickName.size() >= Constants::kMinNicknameLength;
  m_onSuccess = std::move(onSuccess);
  m_onError = std::move(onError);
  // A name below the minimum length counts as none, so the field starts out empty and the close
  // button is hidden.
  m_nickName = m_initialNickName = hasName ? initialNickName : std::string();
  // The initial name isn't a change, so it can't be confirmed. OnValueChanged allows that after a
  // suitable edit.
  m_canConfirm = false;
  inputField->SetSilently(m_nickName);
  closeButton->Object().SetActive(hasName);
  lengthText->text = Format(Texts::nickNameLengthText(), Naming::LengthMin, Naming::LengthMax);
  SetPrice(isNewUser ? 0 : Price());
}

void MakeNickNamePopup::SetPrice(int diamonds) {
  const bool isFree = diamonds == 0;
  m_price = diamonds;
  pricePanel->SetActive(!isFree);
  priceLabel->text = ToText(diamonds);
  confirmText->text = isFree ? Texts::shopDailyDealRefreshFree() : Texts::confirm();
  confirmText->Object().SetLocalPosition({0, isFree ? 0.0f : 38.0f});
}

void MakeNickNamePopup::OnFocused() {
  Popup::OnFocused();
  inputField->BeginEdit();
}

// Other methods only set the flag, and the button takes it over here on the next frame.
void MakeNickNamePopup::OnFrame() { confirmButton->interactable = m_canConfirm; }

void MakeNickNamePopup::OnEscapeButtonClicked() {
  // SetPopup hides the close button for players without a name, so this test keeps them from
  // leaving with the escape button as well.
  if (closeButton->Object().IsSelfActive()) Close();
}

/// Validates the entered text, and undoes changes that aren't allowed in a name.
void MakeNickNamePopup::OnValueChanged(const std::string& text) {
  // m_nickName still holds the last allowed text, so writing it back undoes the edit. m_canConfirm
  // already fits that text and stays as it is.
  if (!Naming::ValidateNickName(text)) return inputField->SetSilently(m_nickName);
  const std::string_view name = Trim(text);
  // Spaces around the name count neither for its length nor as a change: " Mira " is still the
  // initial name "Mira".
  m_canConfirm = Naming::IsProperLength(name) && name != m_initialNickName;
  // Keeps the untrimmed text. Otherwise, undoing a later edit would also remove a space that the
  // player has just typed before the next word.
  m_nickName = text;
}

void MakeNickNamePopup::OnAuto() { inputField->SetText(Naming::AutoGenerate()); }

void MakeNickNamePopup::OnConfirm() {
  inputField->EndEdit();
  // The check in OnValueChanged was made on the trimmed name, so this is also the form that is
  // sent.
  m_nickName = std::string(Trim(m_nickName));
  if (m_price == 0) return BuyChangeNickname(0);
  // The popup may be gone when the prompt is answered, so it is held as a Ref and tested. The
  // price is copied, so the amount that the player agreed to is the amount requested.
  Spotlight::sceneCommand()->OpenDiamondUsePopup(Texts::changeNickNameUseDia(), m_price,
                                                 [self = Ref<MakeNickNamePopup>(this), price = m_price] {
                                                   if (self) self->BuyChangeNickname(price);
                                                 });
}

void MakeNickNamePopup::BuyChangeNickname(int diamonds) {
  const auto hideSpinner = ShowSpinner();
  // Replies can arrive after the popup is gone. The callbacks therefore hold copies of the name
  // and the handlers, and reach the popup only through this Ref.
  const Ref<MakeNickNamePopup> self = this;
  const auto onChanged = [=, onSuccess = m_onSuccess](const std::string& nickname, bool isFree) {
    hideSpinner();
    // Runs before the popup closes, because the handler asks it for the position of the confirm
    // button.
    if (onSuccess) onSuccess(isFree);
    if (diamonds == 0) AppService::Tracking().Event("set_nickname", {{"NickName", nickname}});
    CloseSafely(self.Get());
  };
  const auto onFailed = [=, onError = m_onError, name = m_nickName](const std::string& reason) {
    // If the player already has the new name, the request succeeded and only the reply was lost. The
    // displayed diamonds are then up to date, so `isFree` is set to prevent another deduction.
    if (PlayerData::instance().player.nickname == name) return onChanged(name, true);
    hideSpinner();
    // Works out the price from the current progress, which may have changed since the popup was
    // opened, so that another try shows the right one.
    if (self) self->SetPrice(IsNextNameChangeFree() ? 0 : Price());
    onError(reason);
  };
  LobbyComponent::BuyChangeNickname(m_nickName, diamonds, onChanged, onFailed);
}

void MakeNickNamePopup::Preview() {
  LoadExampleContent();
  SetPopup(false, "Mira", {});
  inputField->SetText("Captain Quill");
}

void OpenMakeNickNamePopup(std::function<void()> onChanged) {
  const PlayerData& player = PlayerData::instance();
  const bool isNewUser = IsNextNameChangeFree();
  const int price = MakeNickNamePopup::Price();
  // Refuses before the popup opens, so nobody enters a name that they can't pay for. A free change
  // needs no diamonds and skips this check.
  if (!isNewUser && player.Diamonds() < price)
    return AlertPopup::Open(Texts::failChangeNickName(), Format(Texts::lackOfDiaomond(), price));
  Spotlight::sceneCommand()->OpenPopup<MakeNickNamePopup>([&](MakeNickNamePopup& popup) {
    const auto onSuccess = [=, from = Ref<MakeNickNamePopup>(&popup)](bool isFree) {
      // If the popup no longer exists, the effect starts from a default position.
      const Vec2 position = from ? from->ConfirmButtonPosition() : Vec2();
      // The displayed diamonds go down only after the change has succeeded, and only if it wasn't
      // free. A price of 300 is passed as -300.
      if (!isFree)
        PlayerCache::UpdateDiamonds(-MakeNickNamePopup::Price(), position, false, false, FlyingType::Default);
      if (onChanged) onChanged();
    };
    popup.SetPopup(isNewUser, player.player.nickname, onSuccess, [](const std::string& reason) {
      AlertPopup::Open(Texts::failChangeNickName(), FailureText(reason));
    });
  });
}

}  // namespace Viza
