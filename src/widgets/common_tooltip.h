#pragma once
#include <optional>

#include "core/objects/lazy_singleton_loader.h"
#include "engine/draw/canvas.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_types.h"
#include "widgets/common_tooltip_args.h"

namespace Viza {

/// Tells about a plain reward in the game's own words.
class SimpleCommonTooltipArgs : public ICommonTooltipArgs {
 public:
  SimpleCommonTooltipArgs(RewardType type, int amount) : _type(type), _amount(amount) {}
  static SimpleCommonTooltipArgs Create(RewardType type, int amount) { return {type, amount}; }

  std::string RewardName() const override;
  int RewardAmount() const override { return _amount; }
  std::string RewardDescription() const override;

 private:
  RewardType _type;
  int _amount;
};

/// The game's speech balloon: what a tapped reward is. It stays inside the window and with its target, stands
/// above open popups and goes with the next touch outside it, with a turn of the wheel, or with the target,
/// popup or scene that it belongs to.
///
///     CommonTooltip::instance()->Show(icon, SimpleCommonTooltipArgs::Create(RewardType::Coin, 500));
class CommonTooltip : public LazySingletonLoader<CommonTooltip> {
 public:
  float screenMarginTop = 150;  // what the balloon leaves free above itself before it goes below its target
  float innerMargin = 70;       // from the tail's middle to the balloon's ends

  /// `isUp`: the tail points up, with the balloon below its target. Nothing: wherever there is room.
  void Show(const SceneObject& target, const ICommonTooltipArgs& args, std::optional<bool> isUp = {});
  void Show(Vec2 viewport, const ICommonTooltipArgs& args, std::optional<bool> isUp = {});
  void ShowTailUp(const SceneObject& target, const ICommonTooltipArgs& args) { Show(target, args, true); }
  void ShowTailDown(const SceneObject& target, const ICommonTooltipArgs& args) { Show(target, args, false); }

  void SetActive(bool show);
  bool IsShown() const { return m_shown; }
  bool IsAboveTarget() const { return m_shown && down->Object().OwnActive(); }
  void SetCanvasOrder();
  void SetCanvasOrder(int order) { m_canvas->SetOrder(order); }

  /// Where a balloon of a size goes, in canvas units from the canvas's lower left.
  struct Place {
    Vec2 foot;       // the middle of its lower edge
    float tail = 0;  // from its left edge
    bool isUp = false;
  };
  Place Locate(Vec2 target, Vec2 balloon, Vec2 screen, std::optional<bool> isUp) const;

  void OnCreated() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void Preview();

 private:
  void PointAt(Vec2 viewport);
  bool IsTouchedOutside() const;

  Ref<Label> titleLabel, descLabel;
  Ref<SceneObject> panel, balloon;
  Ref<Image> up, down;  // the tail
  Ref<Canvas> m_canvas;
  bool m_shown = false;
  int m_popupID = 0;                               // of the popup that its target is in
  std::optional<Ref<const SceneObject>> m_target;  // nothing: it was shown at a place
  std::optional<bool> m_isUp;                      // as it was asked for
  COMPONENT(CommonTooltip, SingletonLoaderBase, screenMarginTop, innerMargin, titleLabel, descLabel, panel,
            balloon, up, down, Preview)
};

}  // namespace Viza
