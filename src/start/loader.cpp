#include "start/loader.h"

#include "battle/loading/battle_loading_screen.h"
#include "battle/loading/mirror_loading_screen.h"
#include "core/components/skill_data_container.h"
#include "core/loading/loading_screen.h"
#include "core/loading/progress_loading_screen.h"
#include "core/objects/engine_extensions.h"
#include "core/objects/object_pools.h"
#include "core/popups/toast_message.h"
#include "core/sound/background_music.h"
#include "core/sound/sound_manager.h"
#include "player/session/online_manager.h"
#include "rules/global_common.h"
#include "widgets/common_tooltip.h"

namespace Viza {

REGISTER_COMPONENT(Loader);

static PerWorld<bool> s_loaded = false;
bool Loader::Loaded() { return s_loaded; }

/// Prepares the loading screen of a battle, so that it stays visible until the battle is ready.
static void PrepareLoadingScreen(GameMode mode) {
  if (mode == GameMode::Mirror) {
    MirrorLoadingScreen::instance()->SetBattleReady(false);
  } else {
    BattleLoadingScreen::instance()->SetBattleReady(false);
  }
}

void Loader::OnCreated() {
  if (std::exchange(s_loaded.Get(), true)) return;
  GlobalCommon::Init();
  if (!*OnlineManager::instance)
    *OnlineManager::instance = &EngineExtensions::CreateInstance<OnlineManager>();
  BackgroundMusic::SetOrigin(backgroundMusic);
  SoundManager::SetOrigin(soundManager);
  SoundManager::CreateInstance();
  if (!GlobalPools::instance()) Instantiate(globalPools.name);
  BattleLoadingScreen::SetOrigin(battleLoadingScreen);
  MirrorLoadingScreen::SetOrigin(mirrorLoadingScreen);
  LoadingScreen::SetOrigin(loadingScreen);
  OnlineManager::instance->BattleLoading.Add(OnlineManager::instance, PrepareLoadingScreen);
  ProgressLoadingScreen::SetOrigin(progressLoadingScreen);
  ToastMessage::SetOrigin(toastMessage);
  SkillDataContainer::SetOrigin(skillDataContainer);
  CommonTooltip::SetOrigin(commonTooltip);
}

}  // namespace Viza
