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

/// A short message in front of the scene and its popups. It disappears by itself.
class ToastMessage : public LazySingletonLoader<ToastMessage> {
 public:
  void ShowMessage(std::string_view text);
  /// Shows the message, and removes it early if `owner` expires.
  void ShowMessage(std::string_view text, const std::weak_ptr<const void>& owner);
  /// Shows the message and plays an error sound, for example when the game refuses a press. The message
  /// appears above the pressed object, or below it if `isFreeAbove` is false or there isn't enough space. If
  /// neither is possible, it appears at its usual position.
  void ShowMessageWithSound(std::string_view text, bool isFreeAbove = true);
  static bool IsShown();
  /// The message for a server's refusal of a clan request; empty if there is none.
  static std::string_view TextOf(ClanErrorCode code);
  /// Reports a failed server call. Only the unknown error, 0, has a text; others are ignored.
  void ShowMessage(std::int32_t serverErrorCode);

  void OnFrame() override;
  void Preview() { ShowMessage(0); }
  void PreviewUpdate();

 private:
  /// `offsetY` is measured upwards from the centre of the window.
  void Show(std::string_view text, float offsetY);

  Ref<Label> messageText;
  Ref<Animator> animator;
  double m_hideAt = 0;  // game time until which the message stays
  std::optional<std::weak_ptr<const void>> m_owner;
  COMPONENT(ToastMessage, SingletonLoaderBase, messageText, animator, Preview, PreviewUpdate)
};

}  // namespace Viza
