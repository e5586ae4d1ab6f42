#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/component_type.h"

namespace Viza {

/// Something that an item of an FScrollRect does when the player scrolls to it.
class IScrollItemLogic {
 public:
  virtual ~IScrollItemLogic() = default;
  /// `factor` is 1 in the middle of the view, and falls to 0 with the distance from there.
  virtual void OnUpdate(float /*factor*/) {}
  /// Called in each update in which the item is near the middle.
  virtual void OnItemViewed() {}
};

class FScrollItem : public Component {
 public:
  static constexpr float VIEWFACTOR = 0.2f;  // from this factor on, the item counts as viewed

  std::function<void()> OnViewSucceed;  // called when the item is viewed for the first time
  /// Called by the list. `factor` is the same as for IScrollItemLogic.
  void UpdateItem(float factor);
  /// Whether the item has been near the middle of the view.
  bool HasBeenViewed() const { return m_hasBeenViewed; }
  SceneObject& BaseRect() const { return *baseRect; }

  virtual void OpenItem() {}
  virtual void CloseItem() {}
  void OnCreated() override { SetupLogic(); }

 protected:
  virtual void SetupLogic() {}
  template <class T, class... Arguments>
  void AddLogic(Arguments&&... arguments) {
    scrollLogics.push_back(std::make_unique<T>(*this, std::forward<Arguments>(arguments)...));
  }

  // The part that shakes. The item itself doesn't, because its position determines `factor`.
  Ref<SceneObject> baseRect;

 private:
  std::vector<std::unique_ptr<IScrollItemLogic>> scrollLogics;
  bool m_hasBeenViewed = false;
  COMPONENT(FScrollItem, Component, baseRect)
};

}  // namespace Viza
