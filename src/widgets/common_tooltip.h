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

/// Describes a reward by the general texts for its type.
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

/// The game's tooltip, which explains a reward. It stays inside the window and follows its target. It closes
/// when the player touches anything outside it.
///
///     CommonTooltip::instance()->Show(icon, SimpleCommonTooltipArgs::Create(RewardType::Coin, 500));
class CommonTooltip : public LazySingletonLoader<CommonTooltip> {
 public:
  float screenMarginTop = 150;  // space needed above the tooltip; otherwise it is placed below its target
  float innerMargin = 70;       // minimum distance between the middle of the tail and the balloon's ends

  /// Opens the tooltip below the target if `isUp` is true, because its tail then points up, and above the
  /// target if `isUp` is false. By default, it is above the target if there is enough space.
  void Show(const SceneObject& target, const ICommonTooltipArgs& args, std::optional<bool> isUp = {});
  void Show(Vec2 viewport, const ICommonTooltipArgs& args, std::optional<bool> isUp = {});
  void ShowTailUp(const SceneObject& target, const ICommonTooltipArgs& args) { Show(target, args, true); }
  void ShowTailDown(const SceneObject& target, const ICommonTooltipArgs& args) { Show(target, args, false); }

  void SetActive(bool show);
  bool IsShown() const { return m_shown; }
  bool IsAboveTarget() const { return m_shown && down->Object().IsSelfActive(); }
  void SetCanvasOrder();
  void SetCanvasOrder(int order) { m_canvas->SetOrder(order); }

  /// The position of `panel`, which contains the balloon and its tail. In canvas units from the lower left
  /// corner of the canvas.
  struct PanelPosition {
    Vec2 foot;             // the middle of the panel's lower edge
    float tailOffset = 0;  // the distance of the tail's middle from the panel's left edge
    bool tailPointsUp = false;
  };
  PanelPosition Locate(Vec2 target, Vec2 balloon, Vec2 screen, std::optional<bool> isUp) const;

  void OnCreated() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void Preview();

 private:
  void PointAt(Vec2 viewport);
  bool IsTouchedOutside() const;

  Ref<Label> titleLabel, descLabel;
  Ref<SceneObject> panel, balloon;
  Ref<Image> up, down;  // the tail that points up, and the one that points down
  Ref<Canvas> m_canvas;
  bool m_shown = false;
  int m_popupID = 0;                               // the popup that was on top when the tooltip was opened
  std::optional<Ref<const SceneObject>> m_target;  // not set if the tooltip was opened for a position
  std::optional<bool> m_tailPointsUp;              // as passed to Show
  COMPONENT(CommonTooltip, SingletonLoaderBase, screenMarginTop, innerMargin, titleLabel, descLabel, panel,
            balloon, up, down, Preview)
};

}  // namespace Viza
