#pragma once
#include <memory>
#include <string_view>

#include "core/images/cloud_sprite_binder.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "texts/text_getter.h"

namespace Viza {

/// The title screen. It stays open while the next scene loads.
class HomeLoadingScreen : public Component {
 public:
  static HomeLoadingScreen* instance();

  /// Ignores a lower value than the current one.
  void SetProgress(float fraction);
  void LoadScene(std::string_view sceneName);
  void SetSceneReady(float rate) { sceneReadyRate = rate; }
  void StartShowHints();
  void Close();
  void Preview();

  // The title's animation calls the next three functions.
  void CheckStartLoad() { startLoad = true; }
  void CheckStartMusic() { startMusic = true; }
  void LoadHint();
  bool StartLoad() const { return startLoad; }
  bool StartMusic() const { return startMusic; }

  void OnCreated() override;

 private:
  Routine Load(std::string sceneName);

  float sceneReadyRate = 0, progress = 0;
  bool startLoad = false, startMusic = false;
  Ref<Animator> animator;
  Ref<Image> progressBar, background, logo;
  Ref<Label> rate, statusText;
  std::unique_ptr<CloudSpriteBinder> m_backgroundBinder, m_logoBinder;
  std::vector<Texts::TextGetter> hints;
  std::size_t hintsIndex = 0;
  COMPONENT(HomeLoadingScreen, Component, progressBar, background, logo, rate, statusText, CheckStartLoad,
            CheckStartMusic, LoadHint, Close, Preview)
};

}  // namespace Viza
