/*
 * Checks the clan popups from the viewpoint of different players, mostly through the buttons they
 * offer. A test picks the current player, opens a popup bound to the shared clan and compares the
 * labels of the usable buttons with the expected list. Other tests change the clan or send events
 * and check that open popups follow, or work with the badge colours, the selection of applicants
 * and the clan's settings. The current player has to be set before a popup opens, as the offers
 * depend on the role.
 */
#include <algorithm>

#include "engine/ui/button.h"
#include "engine/ui/text_field.h"
#include "fixtures/one_scene.h"
#include "player/backend/clan_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "popups/account/profile_popup.h"
#include "popups/clans/badge_color_picker.h"
#include "popups/clans/clan_badge_popup.h"
#include "popups/clans/clan_information_popup.h"
#include "popups/clans/clan_manage_user_scroll_list.h"
#include "popups/clans/clan_manage_users_popup.h"
#include "popups/clans/clan_member_scroll_list.h"
#include "popups/clans/clan_member_tooltip.h"
#include "popups/clans/edit_clan_popup.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {
namespace {

/// Handlers that do nothing. A popup that gets them can show a button for joining the clan.
struct FakeJoinClanHandlers : Referable, IJoinClanHandlers {
  void Joined() override {}
  void Applied() override {}
};

/// A clan with four members. A test opens its popups as one of them, or as another player.
class ClanPopups : public OneScene {
 protected:
  ClanPopups() {
    const std::pair<const char*, int> members[] = {
        {"leader", 300}, {"co", 410}, {"other co", 90}, {"member", 300}};
    // The right side of the assignment is evaluated before the member is inserted. The first one
    // therefore still finds an empty list and becomes the leader, "member" gets the plain role,
    // and the other two become co-leaders.
    for (const auto& [id, trophies] : members)
      clan->Members[id] = {.Entity = {id, ""},
                           .RoleId = clan->Members.IsEmpty()            ? "admins"
                                     : std::string_view(id) == "member" ? "members"
                                                                        : "co_admins",
                           .player = {{.nickname = id, .battle_trophy = trophies}}};
  }
  /// Makes this member the current player. Any other id is a player without a clan.
  void SetCurrentPlayer(const std::string& id) {
    PlayFabCommunicator::SetEntityKey({id, ""});
    // Shares the clan instead of copying it, so later changes to its roles also apply to the
    // current player's clan.
    ClanComponent::Data = clan->Members.Contains(id) ? clan : nullptr;
  }
  template <class T>
  T& Open(const std::function<void(T&)>& setUp) {
    // Popups of an earlier case would otherwise remain below, and closing the new one would reveal
    // them.
    Scene().CloseAllPopups();
    T& popup = Scene().OpenPopup<T>(setUp);
    RunFrames(2);
    return popup;
  }
  /// Returns the labels of the buttons that can be pressed, except those in lists and tabs.
  static std::string ListOfferedActions(const Popup& popup) {
    std::vector<Button*> buttons;
    popup.Object().CollectHereAndBelow(buttons);
    std::string all;
    for (const Button* button : buttons) {
      const Label* label = button->Object().GetHereOrBelow<Label>();
      // The buttons in lists and tabs depend on the content and not on the player's rights, so
      // they are left out.
      const bool isAction =
          !button->Object().GetHereOrAbove<RecyclingList>() && !button->Object().GetHereOrAbove<TabGroup>();
      if (label && isAction && button->IsInteractable())
        all += (all.empty() ? "" : ", ") + label->text.GetDisplayedText();
    }
    // Some labels are broken into two lines. With spaces the expected texts don't depend on that.
    std::ranges::replace(all, '\n', ' ');
    return all;
  }

  FakeJoinClanHandlers joinClanHandlers;
  SharedClan clan = std::make_shared<ClanData>(EntityKey{"clan", "group"}, "Night Watch");
};

TEST_F(ClanPopups, CloseWhenTheViewerIsNoLongerALeader) {
  SetCurrentPlayer("co");
  Open<ClanManageUsersPopup>([](ClanManageUsersPopup& popup) { popup.PreviewEmpty(); });
  // The role of somebody else changes first. The popup has to stay open, which shows that it
  // doesn't simply close on every update.
  clan->UpdateRole("other co", "members");
  NotifyUpdate(clan);
  RunFrames(2);
  EXPECT_TRUE(Scene().GetCurrentPopup());
  clan->UpdateRole("co", "members");
  // UpdateRole changes just the data. The open popup learns about it from this notification.
  NotifyUpdate(clan);
  RunFrames(2);
  EXPECT_FALSE(Scene().GetCurrentPopup());
}

TEST_F(ClanPopups, OfferOnlyAllowedActionsForTheClan) {
  struct Case {
    const char *viewer, *type;
    bool hasHandlers;
    const char* offers;
  };
  for (const auto& [viewer, type, hasHandlers, offers] : {
           // Naming Case in the first row lets the compiler deduce the type of the list, and the
           // other rows are converted to it. Joining needs handlers, so the third row offers
           // nothing, and an applicant can't apply twice.
           Case{"stranger", "Public", true, "Join"},
           {"stranger", "PublicApply", true, "Apply"},
           {"stranger", "Public", false, ""},
           {"applicant", "PublicApply", true, ""},
           {"member", "Public", false, "Leave"},
           {"co", "Public", false, "Leave, Edit"},
           {"leader", "Public", false, "Leave, Edit"},
       }) {
    SetCurrentPlayer(viewer);
    clan->Info.type = type;
    // The application is there in every case but matters just for the viewer with this id.
    clan->Applications = {"applicant"};
    const Ref<IJoinClanHandlers> handlers = hasHandlers ? &joinClanHandlers : nullptr;
    auto& popup =
        Open<ClanInformationPopup>([&](ClanInformationPopup& shown) { shown.Bind(clan, handlers); });
    EXPECT_EQ(ListOfferedActions(popup), offers) << viewer << ", " << type;
  }
}

TEST_F(ClanPopups, LetACoLeaderManagePeopleButNotTheClan) {
  // Both leaders see the applications and bans, but changing or deleting the clan itself is left
  // to the leader.
  for (const auto& [viewer, offers] : {std::pair("co", "Leave, Edit, Applications, Bans"),
                                       {"leader", "Leave, Edit, Applications, Bans, Edit Clan, Delete"}}) {
    SetCurrentPlayer(viewer);
    auto& popup = Open<ClanInformationPopup>([&](ClanInformationPopup& shown) { shown.Bind(clan); });
    // Reveals the further actions, which are hidden until the player presses Edit.
    CallOperation(popup, "OnEditButtonClicked");
    EXPECT_EQ(ListOfferedActions(popup), offers);
  }
}

TEST_F(ClanPopups, OfferOnlyAllowedActionsForAMember) {
  // Each part ends with a comma and a space, so that the parts can be joined into the expected
  // lists.
  const std::string memberLabel = "Appoint as Member, ", leaderLabel = "Appoint as Leader, ",
                    coLeaderLabel = "Appoint as Co-leader, ";
  // Nobody can act on themselves or on the leader, and co-leaders can't act on each other. Members
  // can be promoted to co-leader first, and just a co-leader can be made leader.
  const std::tuple<const char*, const char*, std::string> cases[] = {
      {"leader", "leader", "Profile"},
      {"leader", "co", "Profile, " + memberLabel + leaderLabel + "Kick out, Ban"},
      {"leader", "member", "Profile, " + coLeaderLabel + "Kick out, Ban"},
      {"co", "leader", "Profile"},
      {"co", "other co", "Profile"},
      {"co", "member", "Profile, Kick out, Ban"},
      {"member", "member", "Profile"},
      {"stranger", "member", "Profile"},
  };
  for (const auto& [viewer, member, offers] : cases) {
    SetCurrentPlayer(viewer);
    auto& popup = Open<ClanMemberTooltip>(
        [&, id = member](ClanMemberTooltip& shown) { shown.Bind("clan", *clan->Members.Find(id), {}); });
    EXPECT_EQ(ListOfferedActions(popup), offers) << viewer << " and " << member;
  }
}

TEST_F(ClanPopups, ListMembersByTrophiesAndStayUpToDate) {
  SetCurrentPlayer("leader");
  // The leader now has 420 trophies, but the clan's record still says 300.
  PlayerData::instance().player = {.nickname = "leader", .battle_trophy = 420};
  auto& popup = Open<ClanInformationPopup>([&](ClanInformationPopup& shown) { shown.Bind(clan); });
  const auto names = [&] {
    std::string all;
    for (const ClanMember& member : popup.Object().GetHereOrBelow<ClanMemberScrollList>()->Data.All())
      all += member.player->nickname + ";";
    return all;
  };
  // The leader's current 420 trophies beat the co-leader's 410. With the recorded 300 the
  // co-leader would be first.
  EXPECT_EQ(names(), "leader;co;member;other co;");
  // Removes the row from the list but not the member from the clan's data, which is why the update
  // with this clan further down brings the leader back.
  Scene().EventBus().Input(EventSourceTypes::RemovedClanMember, std::string("leader"));
  EXPECT_EQ(names(), "co;member;other co;");
  // News about another clan must not replace the members shown here.
  NotifyUpdate(std::make_shared<ClanData>(EntityKey{"another", "group"}, "Another"));
  EXPECT_EQ(names(), "co;member;other co;");
  NotifyUpdate(clan);
  EXPECT_EQ(names(), "leader;co;member;other co;");
  Scene().EventBus().Input(EventSourceTypes::LeftClan);
  EXPECT_EQ(Scene().GetCurrentPopup(), nullptr);
}

TEST_F(ClanPopups, OpenFromTheProfileOfAMember) {
  for (const auto& [viewer, offers] : {std::pair("stranger", "Join"), {"member", "Leave"}}) {
    SetCurrentPlayer(viewer);
    // The profile carries just the id and name of the clan. The clan is stored under that id, so
    // the popup can be filled from the cache.
    Scene().Cache().Set("clan", clan);
    auto& profile = Open<ProfilePopup>([](ProfilePopup& shown) {
      // No join handlers are passed here, yet a stranger must be offered "Join", so the profile
      // has to provide them itself.
      shown.SetPopup({.Id = "co", .clan = PlayerProfileClan{"clan", "Night Watch", {}}});
    });
    profile.OnClanButtonClicked();
    RunFrames(2);
    // The profile has to make way for the clan's popup and not stay below it.
    EXPECT_FALSE(Scene().GetPoups<ProfilePopup>().size());
    EXPECT_EQ(ListOfferedActions(*Scene().GetCurrentPopup()), offers) << viewer;
  }
  // This time the profile says that it was opened from the clan's member list. The button then
  // just closes it. No clan popup was opened before in this test, so nothing is left.
  auto& profile = Open<ProfilePopup>([](ProfilePopup& shown) {
    shown.SetPopup({.Id = "co", .clan = PlayerProfileClan{"clan", "Night Watch", {}}},
                   {ProfilePopupCaller::Types::ClanMemberTooltip, "clan"});
  });
  profile.OnClanButtonClicked();
  RunFrames(2);
  EXPECT_EQ(Scene().GetCurrentPopup(), nullptr) << "the clan's popup is already open below";
}

TEST_F(ClanPopups, RestoreTheColourAfterCancelling) {
  auto& popup = Open<ClanBadgePopup>([](ClanBadgePopup& shown) { shown.Preview(); });
  auto& picker = *popup.Object().GetHereOrBelow<BadgeColorPicker>();
  const Colour before = picker.ModifiedColor();
  picker.Object().GetHereOrBelow<Slider>()->SetValue(200);
  // Makes sure that the slider had an effect, because otherwise the checks after cancelling would
  // prove nothing.
  EXPECT_NE(picker.ModifiedColor(), before);
  CallOperation(picker, "Cancel");
  EXPECT_EQ(picker.ModifiedColor(), before);
  // The badge shows the colour during the selection, so it has to be reset along with the picker.
  EXPECT_EQ(popup.Object().GetHereOrBelow<ClanBadge>()->Color(), before);
}

TEST_F(ClanPopups, SelectUpToTenApplicantsButAcceptOnlyOne) {
  ClanManageUsersPopup::Users users(12);
  // Gives the users the ids 0 to 11, so that they can be told apart when some are removed.
  for (std::size_t i = 0; i < users.size(); ++i) users[i].Entity.Id = std::to_string(i);
  auto& popup = Open<ClanManageUsersPopup>([&](ClanManageUsersPopup& shown) {
    shown.Bind({"", users, [](const ClanManageUser&) {}, "Reject", [](const auto&) {}});
  });
  auto& list = *popup.Object().GetHereOrBelow<ClanManageUserScrollList>();
  EXPECT_EQ(ListOfferedActions(popup), "Select");
  CallOperation(popup, "OnSelectButtonClicked");
  // Nobody is selected yet, so there is nothing to accept or reject.
  EXPECT_EQ(ListOfferedActions(popup), "Cancel");
  list.Toggle(0);
  EXPECT_EQ(ListOfferedActions(popup), "Cancel, Accept, Reject");
  // Tries to select all 12 users. The selection stops at 10, and the last two clicks have no
  // effect.
  for (int i = 1; i < 12; ++i) list.Toggle(i);
  EXPECT_EQ(list.SelectedUsers().size(), 10u);
  EXPECT_EQ(ListOfferedActions(popup), "Cancel, Reject") << "only one player can be accepted at a time";
  // Leaves 12 - 10 = 2 users, none of them selected, while the selection mode stays on.
  popup.RemoveFromList(list.SelectedUsers());
  EXPECT_EQ(list.Data.Count(), 2);
  EXPECT_EQ(ListOfferedActions(popup), "Cancel");
  // Passes a copy, because the removal changes the list from which the users are read. With nobody
  // left, even "Select" disappears.
  popup.RemoveFromList(ClanManageUsersPopup::Users(list.Data.All()));
  EXPECT_EQ(ListOfferedActions(popup), "");
}

TEST_F(ClanPopups, OfferSavingOnlyAfterAChange) {
  clan->Info.notice = "Hello";
  auto& popup = Open<EditClanPopup>([&](EditClanPopup& shown) { shown.Bind(*clan); });
  const auto listActionsWithNotice = [&](const char* notice) {
    popup.Object().GetHereOrBelow<TextField>()->SetText(notice);
    // The buttons are updated in the next frame, so reading them at once would give the old state.
    RunFrames();
    return ListOfferedActions(popup);
  };
  EXPECT_EQ(listActionsWithNotice("Hello!"), "Edit");
  // Typing the old notice again takes the offer back, so the popup must compare with the saved
  // text and not just remember that something was typed.
  EXPECT_EQ(listActionsWithNotice("Hello"), "");
}

}  // namespace
}  // namespace Viza
