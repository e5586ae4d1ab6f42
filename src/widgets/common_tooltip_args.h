#pragma once
#include <string>

namespace Viza {

/// Describes a reward for CommonTooltip.
class ICommonTooltipArgs {
 public:
  virtual std::string RewardName() const = 0;
  virtual int RewardAmount() const = 0;
  virtual std::string RewardDescription() const = 0;

 protected:
  ~ICommonTooltipArgs() = default;
};

}  // namespace Viza
