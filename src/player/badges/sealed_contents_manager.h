#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/ref.h"
#include "rules/player_types.h"

namespace Engine {
class SceneObject;
}

namespace Viza {

class SealedContentsComponent;

/// A feature is sealed, then open to the rules, and at last shown to the player as open.
struct SealedContentsStatus {
  bool Unsealed = false;
  bool m_confirmed = false;
  bool Confirmed() const { return Unsealed && m_confirmed; }
};

/// Keeps features of the lobby sealed until the player has played enough games.
class SealedContentsManager {
 public:
  static SealedContentsManager& instance();  // of the current world

  SealedContentsStatus IsUnsealed(SealedContentsTypes type) const;
  /// The player was shown that the feature is open. True when the account does not know it yet.
  bool Confirm(SealedContentsTypes type);
  bool CheckConfirmed(SealedContentsTypes type) const;
  /// Tells the player how many games are still to play before a feature opens.
  std::string WhatOpens(SealedContentsTypes type) const;

  /// At the lobby's start: what opened earlier counts as shown, unless the player left before he could see
  /// it.
  void Init();
  /// What opens with exactly this many games, or has waited since an earlier visit, and was not shown yet.
  std::vector<SealedContentsTypes> GetUnsealedContentsTypes(int gamePlayed) const;

  /// False when the view was there already.
  bool Enroll(SealedContentsComponent* view);
  void Release(SealedContentsComponent* view);
  /// Where the lobby shows the feature; null when it doesn't.
  const SceneObject* PlaceOf(SealedContentsTypes type) const;
  void RefreshAll() const;
  void Refresh(SealedContentsTypes type) const;

 private:
  std::vector<SealedContentsTypes> m_confirmed;
  std::vector<Ref<SealedContentsComponent>> m_views;
};

namespace SealedContentsTypesExtensions {
std::string_view ToName(SealedContentsTypes type);
}

}  // namespace Viza
