#pragma once
#include "engine/component_type.h"

namespace Viza {

class BaseScene;
class SceneSubJobs;
class ShopShortcutButton;

/// What the lobby offers by itself. Each offer is a job of the scene: it comes when nothing else talks to the
/// player.
namespace OffersAfterGame {

/// At most one for the last game, if it gives a reason.
void CheckDeals(BaseScene& scene, SceneSubJobs& jobs);
/// The starter pack has been announced: once, it opens by itself.
void AddShowStarterPack(SceneSubJobs& jobs, ShopShortcutButton& button);

}  // namespace OffersAfterGame
}  // namespace Viza
