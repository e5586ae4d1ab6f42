#include "core/loading/home_loading_screen.h"

#include <algorithm>

#include "core/loading/loading_helpers.h"
#include "engine/stage.h"
#include "engine/world.h"
#include "engine/world_ref.h"
#include "rules/random_number_gen.h"
#include "texts/loading_hints.h"
#include "texts/text_getter.h"

namespace Viza {

REGISTER_COMPONENT(HomeLoadingScreen);

static WorldRef<HomeLoadingScreen> s_instance;
HomeLoadingScreen* HomeLoadingScreen::instance() { return s_instance; }

void HomeLoadingScreen::OnCreated() {
  if (instance()) Destroy(&instance()->Object());
  s_instance = this;
  Object().KeepAcrossScenes();
  animator = Object().Get<Animator>();
  statusText->text = "";
  m_backgroundBinder = std::make_unique<CloudSpriteBinder>(background.Get());
  m_backgroundBinder->SetTheme("title_theme");
  m_logoBinder = std::make_unique<CloudSpriteBinder>(logo.Get());
  m_logoBinder->SetTheme("titleLogo_theme");
}

void HomeLoadingScreen::SetProgress(float fraction) {
  if (fraction < progress) return;
  progress = std::clamp(fraction, 0.0f, 1.0f);
  SetBarProgress(progressBar->Object(), std::max(progress, 0.07f), 6);
  rate->text = PercentText(progress);
}

void HomeLoadingScreen::LoadScene(std::string_view sceneName) {
  sceneReadyRate = progress = 0;
  StartRoutine(Load(std::string(sceneName)));
}

Routine HomeLoadingScreen::Load(std::string sceneName) {
  co_await NextFrame{};
  const auto load = World::Current().GetStage().LoadSceneInBackground(sceneName);
  while (!load->done) {
    co_await EndOfFrame{};
    SetProgress(std::min(load->progress * 0.2f + 0.7f, 0.9f));
  }
  SetProgress(0.9f);
  while (sceneReadyRate != 1) {
    co_await EndOfFrame{};
    SetProgress(sceneReadyRate * 0.1f + 0.9f);
  }
  SetProgress(1);
  co_await EndOfFrame{};
  animator->SetTrigger("Close");
}

void HomeLoadingScreen::Close() {
  s_instance = nullptr;
  Destroy(&Object());
}

void HomeLoadingScreen::Preview() {
  StartShowHints();
  SetProgress(0.6f);
}

/// Shows the hints in a random order.
void HomeLoadingScreen::StartShowHints() {
  std::vector<std::pair<double, Texts::TextGetter>> keyed;
  for (const Texts::TextGetter hint : Texts::loadingHints())
    keyed.emplace_back(RandomNumberGen::NextDouble(), hint);
  std::stable_sort(keyed.begin(), keyed.end(), [](auto& a, auto& b) { return a.first < b.first; });
  hints.clear();
  for (const auto& [key, hint] : keyed) hints.push_back(hint);
  hintsIndex = 0;
  animator->SetTrigger("StartHint");
}

void HomeLoadingScreen::LoadHint() {
  if (!statusText || hints.empty()) return;
  statusText->text = hints[hintsIndex++ % hints.size()]();
}

}  // namespace Viza
