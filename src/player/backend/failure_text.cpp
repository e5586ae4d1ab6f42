#include "player/backend/failure_text.h"

#include "online/accounts/account_error.h"
#include "records/functions/shop.h"
#include "records/player_keys.h"
#include "rules/global_common.h"
#include "texts/failures.h"
#include "texts/session.h"

namespace Viza {

std::string_view FailureText(std::string_view reason) {
  if (reason == NameOf(AccountErrorCode::NothingSaved))
    return GlobalCommon::hasEmbeddedServer ? Texts::diskFullText() : Texts::servicesFullText();
  if (reason == NameOf(AccountErrorCode::ConnectionError)) return Texts::answerLostText();
  if (reason == NameOf(AccountErrorCode::UpdateDue))
    return GlobalCommon::hasEmbeddedServer ? Texts::versionCheckFailDesc() : Texts::updateFromHostText();
  if (reason == NameOf(AccountErrorCode::ServerOutdated)) return Texts::serverOutdatedText();
  if (reason.starts_with(kPriceChangedPrefix) || reason == kContentOutdated ||
      reason == Functions::kOfferChanged)
    return Texts::hasChangedText();
  if (reason.starts_with(Functions::kNotEnoughPrefix)) {  // for example after a purchase on another device
    if (reason.ends_with(VirtualCurrencyKey::diamond)) return Texts::alertPopupFailedWithDiamond();
    if (reason.ends_with(VirtualCurrencyKey::coin)) return Texts::alertPopupFailedWithCoin();
    if (reason.ends_with(Functions::kTickets)) return Texts::alertPopupFailedWithTicket();
  }
  return Texts::alertPopupFailedWithUnknown();
}

}  // namespace Viza
