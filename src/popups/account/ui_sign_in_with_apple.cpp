#include "popups/account/ui_sign_in_with_apple.h"

#include <algorithm>

namespace Viza {

REGISTER_COMPONENT(UISignInWithApple);

void UISignInWithApple::SetLabel(VimoLanguage language) {
  static constexpr struct {
    VimoLanguage language;
    std::string_view signIn, signOut;
  } kTexts[] = {{VimoLanguage::English, "Sign in with Apple", "Sign Out"},
                {VimoLanguage::Korean, "Apple로 로그인", "로그아웃"},
                {VimoLanguage::Simplified, "通过Apple登录", "登出"},
                {VimoLanguage::Traditional, "使用Apple登入", "登出"},
                {VimoLanguage::Japanese, "Appleでサインイン", "サインアウト"},
                {VimoLanguage::German, "Mit Apple anmelden", "Ausloggen"},
                {VimoLanguage::French, "Connexion avec Apple", "Déconnexion"},
                {VimoLanguage::Spanish, "Iniciar sesión con Apple", "Desconectar"},
                {VimoLanguage::Portuguese, "Iniciar sessão com a Apple", "Sair"},
                {VimoLanguage::Russian, "Вход с Apple", "Выход"}};
  const auto* found = std::ranges::find(kTexts, language, [](const auto& row) { return row.language; });
  const auto& row = found == std::end(kTexts) ? kTexts[0] : *found;
  label->text = type == UISignInWithAppleType::SignIn ? row.signIn : row.signOut;
}

}  // namespace Viza
