#include "player/session/waiting_cover.h"

#include <algorithm>

#include "core/scenes/spotlight.h"
#include "engine/draw/canvas.h"
#include "engine/world_ref.h"
#include "online/accounts/account_client.h"
#include "player/session/connection_problem.h"
#include "player/session/online_manager.h"
#include "texts/session.h"

namespace Viza {

REGISTER_COMPONENT(WaitingCover);

/// The uppermost cover. Only this cover asks the player whether to keep waiting. It would hide the questions
/// of the covers below it.
static WorldRef<WaitingCover> s_topmostCover;

static int GetCanvasOrder(const SceneObject& object) {
  const Canvas* canvas = Canvas::Of(object);
  return canvas ? canvas->order : 0;
}

void WaitingCover::OnFrame() {
  if (!s_topmostCover || !s_topmostCover->IsActiveAndEnabled() ||
      GetCanvasOrder(s_topmostCover->Object()) < GetCanvasOrder(Object()))
    s_topmostCover = this;
  if (s_topmostCover != this) return;
  if (IsAsking()) return m_timeout.Restart();  // the wait starts again when the question is closed
  m_timeout.Update();
  if (m_timeout.HasExpired()) AskToKeepWaiting();
}

/// Closes the question, because the player doesn't have to wait any more. Waits until after the frame: if the
/// scene is being destroyed, the question is gone by then, and the call is dropped.
void WaitingCover::OnDisabled() {
  m_timeout.HideMessage();
  if (!IsAsking()) return;
  CallAfterFrame(m_question.Get(), [question = m_question.Get(), id = m_questionID] {
    if (question->ComponentID == id) question->Close();
  });
}

bool WaitingCover::IsAsking() const {
  return m_question && m_question->IsOpen() && m_question->ComponentID == m_questionID;
}

void WaitingCover::AskToKeepWaiting() {
  BaseScene* scene = Spotlight::sceneCommand();
  OnlineManager* session = OnlineManager::instance;
  if (!scene || !session) return;
  const Popup* front = scene->GetCurrentPopup();
  const int order = std::max(GetCanvasOrder(Object()), front ? front->GetOrder() : 0) + 1;
  m_question = &scene->OpenPopup<YesNoPopup>(
      [&](YesNoPopup& popup) {
        popup.SetPopup(Texts::connectionProblemPopupTitle(),
                       ConnectionProblemText(OfflineText(!AccountClient::Instance().IsServerReachable())),
                       Texts::accountMissing_again(), Texts::keepWaiting());
        popup.onYes.Add(session,
                        [session] { session->LoadResetScene("the player stopped waiting for a reply"); });
      },
      order);
  m_questionID = m_question->ComponentID;
}

}  // namespace Viza
