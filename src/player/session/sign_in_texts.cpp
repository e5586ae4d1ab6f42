#include "player/session/sign_in_texts.h"

#include "player/backend/failure_text.h"
#include "texts/failures.h"
#include "texts/session.h"

namespace Viza {

std::string GetLinkTarget(Authtypes provider) {
  if (provider == Authtypes::Facebook) return std::string(Texts::facebookText());
  if (provider == Authtypes::Google) return "Google Play Games";
  return std::string(provider == Authtypes::Apple ? "Game Center" : NameOf(provider));
}

std::string_view SignInErrorText(AccountErrorCode error) {
  switch (error) {
    case AccountErrorCode::ConnectionError:
    case AccountErrorCode::ProviderNotAvailable:
      return Texts::signInError_notAvailable();
    case AccountErrorCode::InvalidFacebookToken:
    case AccountErrorCode::InvalidGoogleToken:
    case AccountErrorCode::InvalidIdentityProviderId:
      return Texts::signInError_notConfirmed();
    case AccountErrorCode::AccountAlreadyLinked:
      return Texts::signInError_linkedAlready();
    case AccountErrorCode::NothingSaved:
    case AccountErrorCode::UpdateDue:
    case AccountErrorCode::ServerOutdated:
      return FailureText(NameOf(error));
    case AccountErrorCode::TooManyAccounts:
      return Texts::tooManyNewPlayersText();
    default:
      return Texts::unknownReason();
  }
}

std::string_view LinkErrorText(std::string_view reason) {
  return SignInErrorText(
      ValueOf<AccountErrorCode>(reason.substr(0, reason.find(' '))).value_or(AccountErrorCode::None));
}

}  // namespace Viza
