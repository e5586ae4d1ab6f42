#pragma once
#include "engine/component_type.h"
#include "engine/draw/label.h"

namespace Viza {

/// The lobby's side menu: a button, and the box of entries that it opens.
class MenuBox : public Component {
 public:
  bool IsVisible() const { return menu->IsActiveInScene(); }
  bool IsOpen() const { return m_isOpen; }
  void Show(bool shown);
  void OnToggleMenu() { Show(!m_isOpen); }
  void Preview();
  void HideMenuBox() {
    if (m_isOpen) Show(false);
  }

 private:
  void OnShow();
  void OnNoticeClicked();
  void OnConfigClicked();
  void OnProfileClicked();
  void OnMailBoxClicked();
  void OnHistoryClicked();
  void OnDiscordClicked();
  void OnAttendanceClicked();
  void OpenAchievements();

  Ref<SceneObject> menu, back;      // the box, and the area around it, which closes it
  Ref<SceneObject> communityEntry;  // the community's entry in the box
  Ref<Label> infoText;
  bool m_isOpen = false;  // already false during the closing animation
  COMPONENT(MenuBox, Component, menu, back, communityEntry, infoText, OnToggleMenu, HideMenuBox,
            OnNoticeClicked, OnConfigClicked, OnProfileClicked, OnMailBoxClicked, OnHistoryClicked,
            OnDiscordClicked, OnAttendanceClicked, OpenAchievements, Preview)
};

}  // namespace Viza
