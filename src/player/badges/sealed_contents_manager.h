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

/// Whether a feature is open for the player, and whether it no longer has to be announced to them.
struct SealedContentsStatus {
  bool Unsealed = false;
  bool m_confirmed = false;
  bool Confirmed() const { return Unsealed && m_confirmed; }
};

/// Keeps features of the lobby sealed until the player has played enough games.
class SealedContentsManager {
 public:
  static SealedContentsManager& instance();  // the instance of the current world

  SealedContentsStatus IsUnsealed(SealedContentsTypes type) const;
  /// Marks the feature as announced to the player. Returns true if the mark still has to be saved in the
  /// account.
  bool Confirm(SealedContentsTypes type);
  bool CheckConfirmed(SealedContentsTypes type) const;
  /// Returns the text for a sealed feature, usually how many games are left until it opens.
  std::string GetSealedText(SealedContentsTypes type) const;

  /// Call this when the lobby starts. Calls Confirm for features that opened earlier, also if the player
  /// missed their announcement.
  void Init();
  /// Returns the features to announce: those that open after exactly this many games.
  std::vector<SealedContentsTypes> GetUnsealedContentsTypes(int gamePlayed) const;

  /// Adds a view that is updated by Refresh and RefreshAll. Returns false if it is already registered.
  bool Enroll(SealedContentsComponent* view);
  void Release(SealedContentsComponent* view);
  /// Returns the object of a registered view for the feature, or null if there is none.
  const SceneObject* FindViewObject(SealedContentsTypes type) const;
  void RefreshAll() const;
  void Refresh(SealedContentsTypes type) const;

 private:
  std::vector<SealedContentsTypes> m_confirmedTypes;
  std::vector<Ref<SealedContentsComponent>> m_views;
};

namespace SealedContentsTypesExtensions {
std::string_view ToName(SealedContentsTypes type);
}

}  // namespace Viza
