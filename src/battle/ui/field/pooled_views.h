#pragma once
#include <unordered_map>

#include "battle/core/cue.h"
#include "core/objects/object_pools.h"
#include "engine/draw/canvas.h"

namespace Viza {

/// Converts the battle's world units into canvas units.
inline Vec2 ToCanvasUnits(Vec2 worldPosition) { return worldPosition * Canvas::kUnitsPerWorldUnit; }

/// Base class of components that show an object of the battle, such as a die or a monster.
template <class BattleObject>
class ViewOf : public Component {
 public:
  virtual void Show(const BattleObject& object) = 0;
  /// Animates an event, such as a hit, a shot or a merge.
  virtual void Play(const Cue&) {}
};

/// Shows a pooled picture for each `BattleObject`, such as each monster. In each frame, call `Show` for all
/// objects that are visible, then `RemoveUnshown`.
template <class BattleObject>
class PooledViews {
 public:
  /// Updates the object's picture. Shows nothing if the pool can't provide one.
  void Show(const BattleObject& object, ObjectPools& pools, const char* pool) {
    const auto [found, isNew] = m_entries.try_emplace(KeyOf(object));
    Entry& entry = found->second;
    if (isNew) entry.picture = pools.Instantiate(pool);
    if (isNew && entry.picture) {
      entry.picture->SetActive(true);
      std::vector<ViewOf<BattleObject>*> views;
      entry.picture->CollectHereAndBelow(views, true);
      entry.views.assign(views.begin(), views.end());
    }
    entry.lastShownFrame = m_frame;
    for (const auto& view : entry.views) view->Show(object);
  }
  SceneObject* Find(const BattleObject& object) const {
    const auto found = m_entries.find(KeyOf(object));
    return found == m_entries.end() ? nullptr : found->second.picture.Get();
  }
  /// Passes a cue on to the picture of its object, if there is one.
  void Play(const Cue& cue) {
    const auto found = m_entries.find(cue.shownOn);
    if (found == m_entries.end()) return;
    for (const auto& view : found->second.views) view->Play(cue);
  }
  /// Removes the pictures of all objects that weren't shown since the last call.
  void RemoveUnshown() {
    std::erase_if(m_entries, [this](const auto& one) {
      if (one.second.lastShownFrame == m_frame) return false;
      ReturnToPool(one.second);
      return true;
    });
    ++m_frame;
  }

 private:
  struct Entry {
    Ref<SceneObject> picture;
    std::vector<Ref<ViewOf<BattleObject>>> views;
    unsigned lastShownFrame = 0;
  };
  static const Referable* KeyOf(const BattleObject& object) {
    if constexpr (std::is_base_of_v<Referable, BattleObject>) {
      return &object;
    } else {
      return dynamic_cast<const Referable*>(&object);
    }
  }
  static void ReturnToPool(const Entry& entry) {
    if (entry.picture) ReturnOrDestroy(*entry.picture);
  }
  std::unordered_map<const Referable*, Entry> m_entries;  // keys may be dangling and are never dereferenced
  unsigned m_frame = 1;
};

}  // namespace Viza
