#pragma once

namespace Viza {

class NormalTowerBase;

/// Defines how a kind of tower merges with a Fusion in a special case.
class ISpecialFusionAct {
 public:
  virtual bool IsSpecialCase() const = 0;  // if false, the usual rules for merging apply
  virtual bool IsMergeableFromFusionTo(const NormalTowerBase& fusion) const = 0;
  virtual void ActWhileMergeFromFusion(NormalTowerBase& fusion) = 0;

 protected:
  ~ISpecialFusionAct() = default;
};

}  // namespace Viza
