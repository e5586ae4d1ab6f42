#pragma once
#include <span>
#include <vector>

#include "engine/motion/animator.h"
#include "widgets/emoticons/ui_emoticon.h"

namespace Viza {

/// The emoticons that the player can send.
class UIEquippedEmoticonBundle : public Component {
 public:
  std::function<void(UIEmoticon&)> Clicked;

  void Bind(std::span<const Emoticon::Types> types);
  /// Animates the emoticons, to show that one of them can be replaced.
  void SetUseMode(bool isOn) { animator->SetBool("UseMode", isOn); }

  void OnCreated() override;
  void Preview() { Bind({}); }

 private:
  std::vector<Ref<UIEmoticon>> bundle;
  Ref<Animator> animator;
  COMPONENT(UIEquippedEmoticonBundle, Component, bundle, animator, Preview)
};

}  // namespace Viza
