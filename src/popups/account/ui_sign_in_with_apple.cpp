/*
 * Takes the caption for `type` from the language's entry, so `type` must be set before SetLabel is
 * called.
 */
#include "popups/account/ui_sign_in_with_apple.h"

#include "texts/languages.h"

namespace Viza {

REGISTER_COMPONENT(UISignInWithApple);

void UISignInWithApple::SetLabel(VimoLanguage language) {
  const LanguageInfo& info = GetLanguageInfo(language);
  label->text = type == UISignInWithAppleType::SignIn ? info.appleSignIn : info.appleSignOut;
}

}  // namespace Viza
