/*
 * A tappable emoticon picture that reports taps through a callback. It passes itself, so that one
 * handler can serve several emoticons and read Type().
 */
#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

class UIEmoticon : public Component {
 public:
  std::function<void(UIEmoticon&)> Clicked;

  void Bind(Emoticon::Types newType);
  Emoticon::Types Type() const { return type; }
  void OnTapped() {
    if (Clicked) Clicked(*this);
  }

 private:
  Ref<Image> emoticon;
  Emoticon::Types type{};
  COMPONENT(UIEmoticon, Component, emoticon, OnTapped)
};

}  // namespace Viza
