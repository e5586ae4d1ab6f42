#pragma once
#include "engine/draw/label.h"
#include "rules/language.h"

namespace Viza {

enum class UISignInWithAppleType { SignIn, SignOut };

/// The label of a button for signing in or out with Apple. No window has such a button at present; only a
/// test creates one.
class UISignInWithApple : public Component {
 public:
  void SetLabel(VimoLanguage language);

  UISignInWithAppleType type{};
  Ref<Label> label;
  COMPONENT(UISignInWithApple, Component, label)
};

}  // namespace Viza
