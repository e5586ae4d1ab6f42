#include "player/backend/failure_text.h"

#include "online/accounts/account_error.h"
#include "records/functions/server_function.h"
#include "rules/global_common.h"
#include "texts/failures.h"

namespace Viza {

std::string_view FailureText(std::string_view reason) {
  if (reason == NameOf(AccountErrorCode::NothingSaved))
    return GlobalCommon::answersItself ? Texts::diskFullText() : Texts::servicesFullText();
  if (reason == NameOf(AccountErrorCode::ConnectionError)) return Texts::answerLostText();
  if (reason.starts_with(kOtherPrice) || reason == kOtherContent) return Texts::hasChangedText();
  return Texts::alertPopupFailedWithUnknown();
}

}  // namespace Viza
