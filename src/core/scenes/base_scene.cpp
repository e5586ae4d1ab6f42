/*
 * Sets up what a scene shares with its widgets, and undoes it when the scene ends. OnCreated
 * builds the popup manager before binding the touch input, whose handler uses it.
 */
#include "core/scenes/base_scene.h"

#include "core/app_service.h"
#include "core/device/input_manager.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/use_dia_popup.h"
#include "core/scenes/spotlight.h"

namespace Viza {

static constexpr int kBasePopupOrder = 5;

void BaseScene::OnCreated() {
  // typeid of *this gives the derived scene's class, not BaseScene.
  AppService::Tracking().Event("awake_scene", {{"scene", std::string(ClassName(typeid(*this)))}});
  m_popups = std::make_unique<PopupManager>(canvas->Object().Find("Popups"), kBasePopupOrder);
  m_popups->ChangedFullPopup.Add(this, &BaseScene::OnFullPopupsChanged);
  bindInputActionID = AppService::Input().BindAction(InputType::Touch, InputEvent::OnFinished,
                                                     [this](Vec2) { m_popups->OnTouchScreen(); });
  Spotlight::SetSceneCommand(this);
}

void BaseScene::OnDestroyed() {
  // The handler captures `this`, so it must not outlive the scene. If the service doesn't exist,
  // there is nothing to unbind.
  if (AppService::IsValueCreated()) AppService::Input().UnbindAction(bindInputActionID);
  m_cache.Clear();
  if (m_popups) m_popups->Release();
}

void BaseScene::OpenDiamondUsePopup(std::string_view popupDetailText, int diamondAmount,
                                    std::function<void()> onConfirm,
                                    std::function<void(UseDiaPopup&)> setupPopup) {
  OpenPopup<UseDiaPopup>([&](UseDiaPopup& popup) {
    // Runs first, so SetPopup overwrites any title, question or amount set here.
    if (setupPopup) setupPopup(popup);
    popup.SetPopup(popupDetailText, diamondAmount);
    popup.onYes.Add(&popup, onConfirm);
  });
}

}  // namespace Viza
