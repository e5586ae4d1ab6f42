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

/// Base of the screens that stay until both players have loaded a battle.
class RoomLoadingScreen : public SingletonLoaderBase {
 public:
  void AfterCreated() override;
  void OnFrame() override;

  /// The battle's own screen is up.
  void SetBattleReady(bool ready) { isBattleReady = ready; }
  /// Turns itself on for a progress between 0 and 1, off at once for 0 and with a fade for 1.
  void SetProgress(float progress);
  bool isActive = false;
  void Preview();  // the template's names and decks

 protected:
  virtual bool IsFor(GameMode mode) const = 0;
  virtual void Setup() = 0;
  void ShowRandomHint();
  static std::string NicknameOf(const RoomMember& member);
  /// The first other member by actor number; null while the player is alone.
  static const RoomMember* Opponent();

  bool isBattleReady = false;
  Ref<Animator> animator;
  Ref<Image> progressBar, background;
  Ref<Label> rate, hint;

 private:
  void TurnOn(bool active, bool fast);
  std::unique_ptr<CloudSpriteBinder> m_theme;
  COMPONENT(RoomLoadingScreen, SingletonLoaderBase, progressBar, background, rate, hint, Preview)
};

}  // namespace Viza
