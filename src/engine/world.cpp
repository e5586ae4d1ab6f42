#include "engine/world.h"

#include <atomic>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/stage.h"

namespace Engine {

std::size_t World::AllocateSlot() {
  static std::atomic<std::size_t> next = 0;
  return next++;
}

World::World(WorldSettings settings)
    : m_settings(std::move(settings)), m_clock(std::make_unique<Clock>(m_settings.virtualUtc)) {
  const Scope scope(*this);
  m_stage = std::make_unique<Stage>();
}

World::~World() {
  const Scope scope(*this);
  m_stage->Clear();
  m_postedCalls.clear();
  while (!m_values.empty()) {  // a destructor may create more values
    const StoredValue last = m_values.back();
    m_values.pop_back();
    m_slots[last.slot] = nullptr;
    last.destroy(last.object);
  }
  m_stage.reset();
}

void World::StoreValue(std::size_t slot, void* value, void (*destroy)(void*)) {
  if (slot >= m_slots.size()) m_slots.resize(slot + 64);
  m_slots[slot] = value;
  m_values.push_back({value, destroy, slot});
}

/// Runs the functions that were posted so far. Functions that are posted meanwhile run in the next call.
void World::RunPostedCalls() {
  const std::size_t postedCount = m_postedCalls.size();
  for (std::size_t i = 0; i < postedCount && i < m_postedCalls.size(); ++i) {
    const std::function<void()> call = std::move(m_postedCalls[i]);
    CatchAndLog("posted call", call);
  }
  m_postedCalls.erase(m_postedCalls.begin(), m_postedCalls.begin() + static_cast<std::ptrdiff_t>(std::min(
                                                                         postedCount, m_postedCalls.size())));
}

}  // namespace Engine
