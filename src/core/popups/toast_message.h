#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

#include "core/objects/lazy_singleton_loader.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "rules/clan_types.h"

namespace Viza {

/// A short message that comes and goes by itself, above everything else.
class ToastMessage : public LazySingletonLoader<ToastMessage> {
 public:
  void ShowMessage(std::string_view text);
  /// It goes as soon as the reason does.
  void ShowMessage(std::string_view text, const std::weak_ptr<const void>& reason);
  /// The answer to a press that the game refuses. It stands beside what was pressed: elsewhere it might cover
  /// just what it asks for. Above, if the press has opened nothing there that wants to be read.
  void ShowMessageWithSound(std::string_view text, bool isFreeAbove = true);
  static bool IsShown();
  /// Why the server refuses something about clans. Empty for a refusal that has no words of its own.
  static std::string_view TextOf(ClanErrorCode code);
  /// Of a failed server call: only the unknown failure, 0, has a text.
  void ShowMessage(std::int32_t serverErrorCode);

  void OnFrame() override;
  void Preview() { ShowMessage(0); }

 private:
  void Show(std::string_view text, float place);  // above the window's middle

  Ref<Label> messageText;
  Ref<Animator> animator;
  double m_readAt = 0;  // of the game's time
  std::optional<std::weak_ptr<const void>> m_reason;
  COMPONENT(ToastMessage, SingletonLoaderBase, messageText, animator, Preview)
};

}  // namespace Viza
