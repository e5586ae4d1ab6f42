#pragma once
#include <unordered_map>

#include "battle/core/cue.h"
#include "core/objects/object_pools.h"
#include "engine/draw/canvas.h"

namespace Viza {

/// Converts the battle's world units into canvas units.
inline Vec2 Pixels(Vec2 place) { return place * Canvas::kUnitsPerWorldUnit; }

/// Base class of components that show an object of the battle, such as a die or a monster.
template <class Thing>
class ViewOf : public Component {
 public:
  virtual void Show(const Thing& thing) = 0;
  /// Animates an event, such as a hit, a shot or a merge.
  virtual void Play(const Cue&) {}
};

/// Shows a pooled picture for each `Thing` of a battle, such as each monster. In each frame, call `Show` for
/// all things that are visible, then `RemoveUnshown`.
template <class Thing>
class PooledViews {
 public:
  /// Updates the thing's picture. `life` changes when the object is reused; the thing then gets a new
  /// picture. Shows nothing if the pool can't provide one.
  void Show(const Thing& thing, std::int64_t life, ObjectPools& pools, const char* pool) {
    Entry& entry = m_all[KeyOf(thing)];
    if (entry.life != life) {
      GiveBack(entry);
      entry = {pools.Instantiate(pool), {}, life, 0};
      if (entry.picture) {
        entry.picture->SetActive(true);
        std::vector<ViewOf<Thing>*> views;
        entry.picture->GetAllBelow(views, true);
        entry.views.assign(views.begin(), views.end());
      }
    }
    entry.round = m_round;
    for (const auto& view : entry.views) view->Show(thing);
  }
  SceneObject* Find(const Thing& thing) const {
    const auto found = m_all.find(KeyOf(thing));
    return found == m_all.end() ? nullptr : found->second.picture.Get();
  }
  /// Passes a cue on to the picture of its object, if there is one.
  void Play(const Cue& cue) {
    const auto found = m_all.find(cue.on);
    if (found == m_all.end()) return;
    for (const auto& view : found->second.views) view->Play(cue);
  }
  /// Removes the pictures of all things that weren't shown since the last call.
  void RemoveUnshown() {
    std::erase_if(m_all, [this](const auto& one) {
      if (one.second.round == m_round) return false;
      GiveBack(one.second);
      return true;
    });
    ++m_round;
  }

 private:
  struct Entry {
    Ref<SceneObject> picture;
    std::vector<Ref<ViewOf<Thing>>> views;
    std::int64_t life = -1;
    unsigned round = 0;
  };
  static const Referable* KeyOf(const Thing& thing) {
    if constexpr (std::is_base_of_v<Referable, Thing>) {
      return &thing;
    } else {
      return dynamic_cast<const Referable*>(&thing);
    }
  }
  static void GiveBack(const Entry& entry) {
    if (entry.picture) ReturnOrDestroy(*entry.picture);
  }
  std::unordered_map<const Referable*, Entry> m_all;  // keys may be dangling and are never dereferenced
  unsigned m_round = 1;
};

}  // namespace Viza
