#include "engine/clock.h"
#include "engine/device/web.h"
#include "engine/draw/canvas.h"
#include "engine/draw/drawing.h"
#include "engine/motion/animator_player.h"
#include "engine/motion/tween.h"
#include "engine/stage.h"
#include "engine/ui/input.h"
#include "engine/ui/layout.h"
#include "engine/world.h"

namespace Engine {

/// Runs a frame. Game rules depend on the order of these calls, so change it only with care.
void World::RunFrame(float seconds) {
  const Scope scope(*this);
  const int steps = m_clock->Advance(seconds);
  DispatchInput();
  RunPostedCalls();
  DeliverWebReplies();
  for (int i = 0; i < steps; ++i) {
    if (i > 0) RunPostedCalls();  // messages from a room must not wait for the next frame
    m_clock->BeginFixedStep();
    m_stage->StartNewComponents();
    m_stage->CallHook(Hook::FixedStep);
    m_stage->RunRoutines(WaitPhase::FixedStep);
    m_clock->EndFixedStep();
  }
  m_stage->StartNewComponents();
  m_stage->CallHook(Hook::Frame);
  m_stage->RunDelayedCalls();
  m_stage->RunRoutines(WaitPhase::Frame);
  RunTweens();
  m_stage->CallHook(Hook::Animate);
  UpdateChangedAnimators();
  FitCanvases();
  RunLayout();
  m_stage->CallHook(Hook::LateFrame);
  RunLayout();
  DrawFrame();
  m_stage->RunRoutines(WaitPhase::EndOfFrame);
  m_stage->RunCallsAfterFrame();
  m_stage->DestroyPending();
  m_stage->OpenLoadedScene();
}

}  // namespace Engine
