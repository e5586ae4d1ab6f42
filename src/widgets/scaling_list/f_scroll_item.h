#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/component_type.h"

namespace Viza {

/// Something that an item of a FScrollRect does when the player scrolls to it.
class IScrollItemLogic {
 public:
  virtual ~IScrollItemLogic() = default;
  /// `factor`: 1 in the middle of the view, 0 from a quarter of it away, or of a narrow window.
  virtual void OnUpdate(float /*factor*/) {}
  /// In each update that finds the item near the middle.
  virtual void OnItemViewed() {}
};

/// An item of a FScrollRect.
class FScrollItem : public Component {
 public:
  static constexpr float VIEWFACTOR = 0.2f;  // from here on it is near enough to be seen

  std::function<void()> OnViewSucceed;  // at the first look
  /// The list tells how near the item is to its middle.
  void UpdateItem(float factor);
  /// The player has come to it.
  bool IsSeen() const { return m_isSeen; }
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

  Ref<SceneObject> baseRect;  // what is shaken: never the item, whose place tells how near it is

 private:
  std::vector<std::unique_ptr<IScrollItemLogic>> scrollLogics;
  bool m_isSeen = false;
  COMPONENT(FScrollItem, Component, baseRect)
};

}  // namespace Viza
