#pragma once

namespace Viza {

class NormalTowerBase;

/// Implemented by kinds that can merge with a Fusion in a special way.
class ISpecialFusionAct {
 public:
  virtual bool IsSpecialCase() const = 0;  // if false, they merge as usual
  virtual bool IsMergeableFromFusionTo(const NormalTowerBase& fusion) const = 0;
  virtual void ActWhileMergeFromFusion(NormalTowerBase& fusion) = 0;

 protected:
  ~ISpecialFusionAct() = default;
};

}  // namespace Viza
