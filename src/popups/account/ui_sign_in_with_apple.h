#pragma once
#include "engine/draw/label.h"
#include "rules/language.h"

namespace Viza {

enum class UISignInWithAppleType { SignIn, SignOut };

/// What a button for signing in with Apple says: Apple itself gives these words.
class UISignInWithApple : public Component {
 public:
  void SetLabel(VimoLanguage language);

  UISignInWithAppleType type{};
  Ref<Label> label;
  COMPONENT(UISignInWithApple, Component, label)
};

}  // namespace Viza
