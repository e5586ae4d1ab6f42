#include "player/session/answering_cover.h"

#include <algorithm>

#include "core/scenes/spotlight.h"
#include "engine/draw/canvas.h"
#include "engine/world_ref.h"
#include "player/session/connection_problem.h"
#include "player/session/online_manager.h"
#include "texts/session.h"

namespace Viza {

REGISTER_COMPONENT(AnsweringCover);

/// The uppermost cover. Only this cover asks the player whether to keep waiting. It would hide the questions
/// of the covers below it.
static WorldRef<AnsweringCover> s_speaker;

static int OrderOf(const SceneObject& object) {
  const Canvas* canvas = Canvas::Of(object);
  return canvas ? canvas->order : 0;
}

void AnsweringCover::OnFrame() {
  if (!s_speaker || !s_speaker->IsActiveAndEnabled() || OrderOf(s_speaker->Object()) < OrderOf(Object()))
    s_speaker = this;
  if (s_speaker != this) return;
  if (IsAsking()) {
    m_patience.Begin();  // the wait starts again when the question is closed
  } else if (m_patience.IsOver()) {
    Ask();
  }
}

/// Closes the question, because the player doesn't have to wait any more. Waits until after the frame: if the
/// scene is being destroyed, the question is gone by then, and the call is dropped.
void AnsweringCover::OnDisabled() {
  m_patience.End();
  if (!IsAsking()) return;
  CallAfterFrame(m_question.Get(), [question = m_question.Get(), id = m_questionID] {
    if (question->ComponentID == id) question->Close();
  });
}

bool AnsweringCover::IsAsking() const {
  return m_question && m_question->IsOpened() && m_question->ComponentID == m_questionID;
}

void AnsweringCover::Ask() {
  BaseScene* scene = Spotlight::sceneCommand();
  OnlineManager* session = OnlineManager::instance;
  if (!scene || !session) return;
  const Popup* front = scene->GetCurrentPopup();
  const int order = std::max(OrderOf(Object()), front ? front->GetOrder() : 0) + 1;
  m_question = &scene->OpenPopup<YesNoPopup>(
      [&](YesNoPopup& popup) {
        popup.SetPopup(Texts::connectionProblemPopupTitle(),
                       ConnectionProblem(Texts::connectionProblemPopupText()), Texts::accountMissing_again(),
                       Texts::keepWaiting());
        popup.onYes.Add(session,
                        [session] { session->LoadResetScene("the player stopped waiting for a reply"); });
      },
      order);
  m_questionID = m_question->ComponentID;
}

}  // namespace Viza
