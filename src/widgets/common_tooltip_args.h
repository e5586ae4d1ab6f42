#pragma once
#include <string>

namespace Viza {

/// What the tooltip displays about a reward.
class ICommonTooltipArgs {
 public:
  virtual std::string RewardName() const = 0;
  virtual int RewardAmount() const = 0;
  virtual std::string RewardDescription() const = 0;

 protected:
  ~ICommonTooltipArgs() = default;
};

}  // namespace Viza
