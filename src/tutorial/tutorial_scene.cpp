#include "tutorial/tutorial_scene.h"

#include "battle/core/towers/king_tower_base.h"
#include "battle/ui/canvas/game_ui_canvas.h"
#include "battle/ui/field/battle_views.h"
#include "battle/ui/hand/hand_card.h"
#include "battle/ui/hand/player_hand.h"
#include "battle/ui/hand/purse.h"
#include "battle/ui/hand/summon_button.h"
#include "core/app_service.h"
#include "core/loading/home_loading_screen.h"
#include "core/loading/loading_screen.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/yes_no_popup.h"
#include "core/sound/background_music.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "online/rooms/room_client.h"
#include "player/session/auth_manager.h"
#include "player/session/player_properties.h"
#include "rules/towers/viza_type.h"
#include "texts/lobby.h"
#include "tutorial/forms.h"
#include "tutorial/timeline.h"
#include "tutorial/tutorial_state_machine.h"

namespace Viza {

REGISTER_COMPONENT(TutorialScene);

// ---- Setup and timeline

void TutorialScene::OnCreated() {
  GameScene::OnCreated();
  GuideUI::command = this;
  RoomClient::Instance().Disconnect();
  if (quitButtonText) quitButtonText->text = Texts::quitTutorial();
  AppService::Tracking().Event("tutorial_start");
  AppService::Tracking().Event("First_Ingame_Tutorial_Start");
}

std::unique_ptr<Battle> TutorialScene::CreateBattle() {
  return std::make_unique<Battle>(GameType::Tutorial, Mode(), std::make_unique<TutorialStateMachine>());
}

static RoomTable InitialProperties() {
  using enum VizaType;
  std::vector<HandViza> hand;
  for (const VizaType type : {Fire, Wind, Frozen, Electric, Soul}) hand.push_back({{type, 1, 0}, 1, 0});
  RoomTable properties;
  PlayerProperties::SetCustomProperties(properties, hand);
  PlayerProperties::SetCustomProperties(properties, std::vector<FieldKingTower>{{{KingTowerType::Iron, 1}}});
  properties.Set("critical", 120);
  return properties;
}

Routine TutorialScene::PrepareAndStartBattle() {
  RoomClient& client = RoomClient::Instance();
  co_await Until{[&client] { return client.IsDisconnected(); }};
  client.SetOffline(true);
  client.CreateRoom("");
  RoomMember& member = *client.CurrentRoom()->LocalMember();
  PlayerProperties::ClearProperties(member);
  member.SetProperties(InitialProperties());

  if (gameUICanvas) gameUICanvas->Bind(*battle);
  battle->Player.Init(member);
  battle->Opponent.Init(member);  // both sides have the same hand
  battle->Start();
  if (gameUICanvas) gameUICanvas->Init();
  battle->Player.SetReady();
  battle->GSM->Loaded.Raise();
  RegisterTargets();
  if (HomeLoadingScreen* title = HomeLoadingScreen::instance()) title->SetSceneReady(1);
  if (BackgroundMusic* music = BackgroundMusic::instance()) music->PlayMusic("Tutorial");
}

/// Registers the objects that hints can point to, by the names that Timeline.xml uses: "Summon", "Souls",
/// "Card 1", "Slot 2 3", "Road" …
void TutorialScene::RegisterTargets() {
  const SummonButton& summon = *Object().GetHereOrBelow<SummonButton>();  // the opponent's hand has none
  const PlayerHand& hand = *summon.Object().GetHereOrAbove<PlayerHand>();
  m_targets["Souls"] = &hand.purse->Object();
  const auto addTarget = [this](SceneObject& parent, const std::string& name, Vec2 position) {
    SceneObject& target = parent.AddChild(name);
    target.SetLocalPosition(position);
    m_targets[name] = &target;
  };
  // At these offsets, the pointing hand doesn't cover the text and price of the element itself.
  addTarget(summon.Object(), "Summon", {0, -65});
  std::vector<HandCard*> cards;
  hand.Object().CollectHereAndBelow(cards);
  for (std::size_t slot = 0; slot < cards.size(); ++slot)
    addTarget(cards[slot]->Object(), Format("Card {0}", slot), {0, 83});
  const auto addFieldTarget = [&](const std::string& name, Vec2 position) {
    addTarget(*Object().GetHereOrBelow<BattleViews>()->Object().Find("Things"), name,
              ToCanvasUnits(position));
  };
  for (const VizaField::Slot& slot : battle->Player.VizaField.VizaSlots())
    addFieldTarget(Format("Slot {0} {1}", slot.position.x, slot.position.y), slot.centre);
  addFieldTarget("Road", battle->Player.MonsterManager.GetPath().At(0.4f));
  addFieldTarget("King", battle->Player.VizaField.KingTower()->centre);
  addFieldTarget("Opponent", battle->Opponent.VizaField.FindSlot({1, 2})->centre);
}

const SceneObject* TutorialScene::FindTarget(std::string_view name) const {
  const auto found = m_targets.find(name);
  return found == m_targets.end() ? nullptr : found->second.Get();
}

void TutorialScene::OnFixedStep() {
  if (!m_targets.empty() && !HomeLoadingScreen::instance() && !GetCurrentPopup()) timeline->Evaluate();
}

// ---- Leaving

void TutorialScene::ShowQuitPopup() {
  OpenPopup<YesNoPopup>([this](YesNoPopup& popup) {
    popup.SetPopup(Texts::quitTutorialPopupTitle(), Texts::quitTutorialPopupDesc());
    popup.onYes.Add(this, [this] {
      AppService::Tracking().Event("tutorial_complete", {{"tutorial", "skip"}});
      AppService::Tracking().Event("First_Ingame_Tutorial_Skipped");
      LeaveToHome();
    });
  });
}

void TutorialScene::LeaveToHome() {
  if (!timeline->IsRunning()) return;  // already leaving
  if (BackgroundMusic* music = BackgroundMusic::instance()) music->StopMusic(0.5f);
  timeline->Stop();
  RoomClient::Instance().Disconnect();
  AuthManager::instance().SetTutorialComplete();
  if (LoadingScreen* screen = LoadingScreen::instance()) screen->LoadScene("MainScene");
}

void TutorialScene::OnDestroyed() {
  GuideUI::command = nullptr;
  GameScene::OnDestroyed();
}

// ---- Hints

void TutorialScene::ShowDialogue(std::string_view text, float fxAppearTime, bool showTouchIcon,
                                 Vec2 viewportPosition) {
  PlaySound("TutoGuideOpen");
  dialogueForm->Show(text, fxAppearTime, showTouchIcon, viewportPosition);
}
void TutorialScene::HideDialogue() { dialogueForm->PlayDisappear(); }

void TutorialScene::ShowHighlightWithText(Vec2 viewportPosition, float diameter, std::string_view text) {
  PlaySound("TutoHighlight");
  highlightForm->ShowWithText(viewportPosition, diameter, text);
}
void TutorialScene::HideHighlight() { highlightForm->Hide(); }

void TutorialScene::ShowEffect(GuideEffectTypes type, Vec2 viewportPosition, float diameter) {
  effectForm->Show(type, viewportPosition, diameter);
}
void TutorialScene::HideEffect() { effectForm->Hide(); }

void TutorialScene::ShowDragAndDrop(Vec2 startViewportPosition, Vec2 endViewportPosition,
                                    float draggingTime) {
  dragAndDropForm->Show(startViewportPosition, endViewportPosition, draggingTime);
}
void TutorialScene::HideDragAndDrop() { dragAndDropForm->Hide(); }

void TutorialScene::SetMood(GuideMood mood) { dialogueForm->SetMood(mood); }

}  // namespace Viza
