#pragma once

namespace Viza {

class NormalTowerBase;

/// A kind with it may take a Fusion in its own way.
class ISpecialFusionAct {
 public:
  virtual bool IsSpecialCase() const = 0;  // else they merge as all dice do
  virtual bool IsMergeableFromFusionTo(const NormalTowerBase& fusion) const = 0;
  virtual void ActWhileMergeFromFusion(NormalTowerBase& fusion) = 0;

 protected:
  ~ISpecialFusionAct() = default;
};

}  // namespace Viza
