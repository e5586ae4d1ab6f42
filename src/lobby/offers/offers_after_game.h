#pragma once
#include "engine/component_type.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class BaseScene;
class SceneSubJobs;
class ShopShortcutButton;

/// What the lobby offers by itself. Each offer is a job of the scene: it comes when nothing else talks to the
/// player.
namespace OffersAfterGame {

/// At most one for the last game, if it gives a reason.
void CheckDeals(BaseScene& scene, SceneSubJobs& jobs);
void AddShowTierPackage(SceneSubJobs& jobs);
void AddShowSupportPackageLegend1(SceneSubJobs& jobs, VizaType legend);
/// The starter pack has been announced: once, it opens by itself.
void AddShowStarterPack(SceneSubJobs& jobs, ShopShortcutButton& button);

}  // namespace OffersAfterGame
}  // namespace Viza
