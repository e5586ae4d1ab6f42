#include "rules/battles/field_position.h"

namespace Viza {

boost::container::static_vector<FieldPosition, 4> FieldPosition::GetNSEW() const {
  boost::container::static_vector<FieldPosition, 4> neighbours;
  for (const FieldPosition at : {FieldPosition{x + 1, y}, {x - 1, y}, {x, y - 1}, {x, y + 1}})
    if (Validate(at.x, at.y)) neighbours.push_back(at);
  return neighbours;
}

}  // namespace Viza
