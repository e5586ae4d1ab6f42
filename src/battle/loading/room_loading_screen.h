#pragma once
#include <memory>

#include "core/images/cloud_sprite_binder.h"
#include "core/objects/lazy_singleton_loader.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class RoomMember;

/// Base class of the screens that are shown while a battle loads.
class RoomLoadingScreen : public SingletonLoaderBase {
 public:
  void AfterCreated() override;
  void OnFrame() override;

  /// Sets whether the screen may fade out once the battle's scene is loaded.
  void SetBattleReady(bool ready) { isBattleReady = ready; }
  /// Shows the screen for a progress between 0 and 1. 0 hides it at once, 1 fades it out. It stays visible
  /// while the room's clock isn't known yet.
  void SetProgress(float progress);
  bool isActive = false;
  void Preview();  // shows the placeholder names and decks of the template

 protected:
  virtual bool IsUsedInMode(GameMode mode) const = 0;
  virtual void Setup() = 0;
  void ShowRandomHint();
  static std::string NicknameOf(const RoomMember& member);
  /// Returns the other member with the lowest actor number, or null if there is none.
  static const RoomMember* Opponent();

  bool isBattleReady = false;
  Ref<Animator> animator;
  Ref<Image> progressBar, background;
  Ref<Label> rate, hint;

 private:
  /// Shows the screen, or hides it if `active` is false. With `fast`, it disappears without fading out.
  void TurnOn(bool active, bool fast);
  std::unique_ptr<CloudSpriteBinder> m_backgroundBinder;
  COMPONENT(RoomLoadingScreen, SingletonLoaderBase, progressBar, background, rate, hint, Preview)
};

}  // namespace Viza
