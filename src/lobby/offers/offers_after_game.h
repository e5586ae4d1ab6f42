#pragma once
#include "engine/component_type.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class BaseScene;
class SceneSubJobs;
class ShopShortcutButton;

/// The offers that the lobby shows by itself. Each is a job of the scene, so it waits until the player is
/// idle.
namespace OffersAfterGame {

/// Adds at most one offer, if there is a reason for it in the last game.
void CheckDeals(BaseScene& scene, SceneSubJobs& jobs);
void AddShowTierPackage(SceneSubJobs& jobs);
void AddShowSupportPackageLegend1(SceneSubJobs& jobs, VizaType legend);
/// Adds a job that shows the starter pack. Call it when the player has just unlocked this offer.
void AddShowStarterPack(SceneSubJobs& jobs, ShopShortcutButton& button);

}  // namespace OffersAfterGame
}  // namespace Viza
