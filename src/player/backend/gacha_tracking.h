#pragma once
#include "rules/rewards/gacha.h"

namespace Viza {

struct AddedResult;

struct OpenedGacha {
  GachaChestType type{};
  int amount = 0, diamonds = 0;
  bool isAdWatched = false;
};

/// Tells the analytics what was opened, and what lay in it.
void TrackGacha(const OpenedGacha& opened, const AddedResult& added);

}  // namespace Viza
