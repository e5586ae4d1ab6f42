#pragma once
#include <string>

namespace Viza {

/// What the tooltip tells about a reward. Whoever shows one implements it.
class ICommonTooltipArgs {
 public:
  virtual std::string RewardName() const = 0;
  virtual int RewardAmount() const = 0;
  virtual std::string RewardDescription() const = 0;

 protected:
  ~ICommonTooltipArgs() = default;
};

}  // namespace Viza
