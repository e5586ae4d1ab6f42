#pragma once
#include <vector>

#include "engine/component_type.h"

namespace Viza {

class ChestInfoItem;
class GuaranteedTowers;
struct Chest;

/// What a chest can hold, row by row. Where a row draws from certain towers only, its button shows them.
class ChestContentList : public Component {
 public:
  /// Compared with a poorer chest, the rows tell what has become better.
  void Show(const Chest& chest, GuaranteedTowers& bubble, const Chest* comparedWith = nullptr);

 private:
  std::vector<Ref<ChestInfoItem>> m_rows;
  COMPONENT(ChestContentList, Component)
};

}  // namespace Viza
