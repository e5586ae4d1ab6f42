#pragma once
#include "engine/draw/label.h"
#include "engine/ui/recycling_list.h"
#include "records/clans/clan_records.h"

namespace Viza {

/// The list of players in a ClanManageUsersPopup. Tapping a player selects or deselects them.
class ClanManageUserScrollList : public RecyclingList {
 public:
  static constexpr int kMaxSelected = 10;

  ListItems<ClanManageUser> Data{*this};
  Event<> SelectionChanged;

  void SetEditMode(bool on);
  bool EditMode() const { return m_editMode; }
  std::vector<ClanManageUser> SelectedUsers() const;
  void Remove(const std::string& userId);
  void Toggle(int index);
  void UpdateViewsHolder(ViewsHolder& holder) override;

 private:
  bool m_editMode = false;
  COMPONENT(ClanManageUserScrollList, RecyclingList)
};

class ClanManageUserView : public Component {
 public:
  void Bind(int index, ClanManageUserScrollList& list);
  void OnTapped() {
    if (m_list) m_list->Toggle(m_index);
  }

 private:
  Ref<Label> nicknameLabel, trophyLabel;
  Ref<SceneObject> selectToggle, selectedMark;
  Ref<ClanManageUserScrollList> m_list;
  int m_index = 0;
  COMPONENT(ClanManageUserView, Component, nicknameLabel, trophyLabel, selectToggle, selectedMark, OnTapped)
};

}  // namespace Viza
