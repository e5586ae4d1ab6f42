#include "battle/core/towers/kinds/random_aimer.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class Disorder : public RandomAimer {
  TowerStats Stats() const override { return {0.9f, -0.02f, -0.1f, 60, 6, 30}; }
};
const TowerFactory::Registration<Disorder> s_disorder{VizaType::Disorder};

}  // namespace
}  // namespace Viza
