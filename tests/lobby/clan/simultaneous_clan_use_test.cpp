#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "fixtures/two_lobbies.h"
#include "lobby/chat/chat_message_scroll_list.h"
#include "lobby/clan/clan_list.h"
#include "lobby/clan/guild_panel.h"
#include "online/accounts/account_client.h"
#include "player/backend/cloud_script_error.h"
#include "popups/clans/clan_information_popup.h"
#include "popups/clans/clan_manage_user_scroll_list.h"
#include "popups/clans/clan_manage_users_popup.h"
#include "texts/clans.h"

namespace Viza {
namespace {

/// Two players who use the clan functions at the same time.
class SimultaneousClanUse : public TwoLobbies {
 protected:
  SharedClan CreateClan(std::string type) {
    In(a, [&] {
      Run(ClanComponent::Create({.type = std::move(type), .name = "Night Watch"}, [] {}, FailOnError));
    });
    Wait(1);
    return In(a, [] { return *ClanComponent::Data; });
  }
  static Popup& FrontPopup() { return *MainScene::Instance()->GetCurrentPopup(); }
  /// Returns the number of messages in the clan's chat.
  static int CountChatMessages() {
    const GuildPanel& page = *MainScene::Instance()->GetPanel<GuildPanel>();
    return page.Object().GetHereOrBelow<ChatMessageScrollList>(true)->Data.Count();
  }
};

/// The new member's game reloads the clan at different moments after joining. The chat must still announce
/// the member only once.
TEST_F(SimultaneousClanUse, ANewMemberIsAnnouncedOnce) {
  const SharedClan clan = CreateClan("Public");
  In(a, [] { MainScene::Instance()->GoToClan(); });
  Wait(6);
  for (int frames = 0; frames < 8; frames += 2) {
    const int before = In(a, CountChatMessages);
    In(b, [&] { Run(ClanComponent::Join(clan->Key, clan->Name, [] {}, FailOnError)); });
    for (int i = 0; i < frames; ++i) RunFrame();
    In(b, [] { ClanComponent::Load(); });
    Wait(3);
    EXPECT_EQ(In(a, CountChatMessages), before + 1) << frames;
    EXPECT_EQ(In(a, [] { return (*ClanComponent::Data)->Members.Size(); }), 2u) << frames;
    In(b, [] { Run(ClanComponent::Leave([] {}, FailOnError)); });
    Wait(3);
  }
}

TEST_F(SimultaneousClanUse, MemberDetailsAreUpdatedWithoutARestart) {
  CreateSharedClan();
  In(b, [] {
    PlayerData_Player record = PlayerData::instance().player;
    record.nickname = "Diana";
    record.battle_trophy = record.max_battle_trophy = 1'234;
    ChangeRecord(PlayerDataKey::player, record);
  });
  Wait(310);
  int requestCount = 0;  // number of requests for the members' details
  const auto viewClanInformation = [&] {
    In(a, [&] {
      AccountClient::Instance().SetTransport([&](ServiceRequest request, const auto& done) {
        requestCount += request.body.find("getClanMembers") != std::string::npos;
        services.QueueRequest(std::move(request), done);
      });
      MainScene::Instance()->OpenPopup<ClanInformationPopup>(
          [](ClanInformationPopup& popup) { popup.Bind(ClanComponent::Data); });
    });
    Wait(1);
    In(a, [] { FrontPopup().Close(); });
    Wait(1);
  };
  viewClanInformation();
  viewClanInformation();
  EXPECT_EQ(requestCount, 1) << "the members must not be requested each time";
  const PlayerData_Player member =
      In(a, [] { return (*ClanComponent::Data)->Members.begin()[1].second.player.value(); });
  EXPECT_EQ(member.nickname, "Diana");
  EXPECT_EQ(member.battle_trophy, 1'234);
}

TEST_F(SimultaneousClanUse, ANewMemberIsAnnouncedAfterAReconnect) {
  const SharedClan clan = CreateClan("Public");
  In(a, [] { MainScene::Instance()->GoToClan(); });
  Wait(6);
  const int before = In(a, CountChatMessages);
  In(b, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, const auto& done) {
      services.QueueRequest(std::move(request), [done](const ServiceReply&) { done({}); });
    });
    Run(ClanComponent::Join(clan->Key, clan->Name, [] {}, FailOnError));
  });
  Wait(1);
  services.Connect(b);
  In(b, [] { MainScene::Instance()->GoToClan(); });
  Wait(3);
  EXPECT_EQ(In(a, CountChatMessages), before + 1);
  EXPECT_EQ(In(a, [] { return (*ClanComponent::Data)->Members.Size(); }), 2u);
}

TEST_F(SimultaneousClanUse, ANewClanIsFoundByPartOfItsNameInAnyCase) {
  In(b, [] { MainScene::Instance()->GoToClan(); });
  CreateClan("Public");
  const auto found = [&](std::string_view text) {
    auto* list = In(b, [] { return MainScene::Instance()->Object().GetHereOrBelow<ClanList>(true); });
    In(b, [&] {
      list->Object().GetHereOrBelow<TextField>(true)->SetText(text);
      list->OnSearchClicked();
    });
    Wait(1);
    return In(b, [&] { return list->Object().GetHereOrBelow<ClanScrollList>(true)->Data.Count(); });
  };
  for (const std::string_view text : {"Night Watch", "night", "WATCH", " Night Watch "})
    EXPECT_EQ(found(text), 1) << text;
  EXPECT_EQ(found("knight"), 0);
}

TEST_F(SimultaneousClanUse, ADeletedClanIsReportedAndRemovedFromTheList) {
  const SharedClan clan = CreateClan("Public");
  In(b, [] { MainScene::Instance()->GoToClan(); });
  Wait(1);
  In(a, [] { Run(ClanComponent::Delete([] {}, FailOnError)); });
  Wait(1);
  In(b, [&] { OpenClan(clan->Key, clan->Name); });
  Wait(1);
  In(b, [] {
    EXPECT_EQ(ToastMessage::instance()->Object().GetHereOrBelow<Label>(true)->text.GetDisplayedText(),
              Format(Texts::clanList_nothingFound(), "Night Watch"));
    MainScene::Instance()->GoToInventory();
  });
  Wait(1);
  In(b, [] { MainScene::Instance()->GoToClan(); });
  Wait(1);
  In(b, [] {
    EXPECT_EQ(MainScene::Instance()->Object().GetHereOrBelow<ClanScrollList>(true)->Data.Count(), 0);
  });
}

TEST_F(SimultaneousClanUse, JoinBecomesApplyWhenTheClanTypeChanges) {
  const SharedClan clan = CreateClan("Public");
  In(b, [&] {
    MainScene::Instance()->GoToClan();
    OpenClan(clan->Key, clan->Name,
             MainScene::Instance()->GetPanel<GuildPanel>()->Object().GetHereOrBelow<ClanList>(true));
  });
  Wait(1);
  In(a, [&] {
    EditClanArgs change;
    change.type = "PublicApply";
    change.groupKey = clan->Key;
    Run(ClanComponent::Edit(change, [] {}, FailOnError));
  });
  Wait(1);
  const auto isShown = [](std::string_view caption) {
    std::vector<Label*> labels;
    FrontPopup().Object().CollectHereAndBelow(labels);
    return std::ranges::any_of(labels,
                               [&](const Label* label) { return label->text.GetDisplayedText() == caption; });
  };
  In(b, [&] {
    EXPECT_TRUE(isShown(Texts::clanList_clan_join()));
    CallOperation(FrontPopup(), "OnJoinButtonClicked");
  });
  Wait(1);
  In(b, [&] {
    EXPECT_FALSE(isShown(Texts::clanList_clan_join()));
    EXPECT_TRUE(isShown(Texts::clan_manageUserPopup_apply()));
  });
}

TEST_F(SimultaneousClanUse, AnApplicantWithAnotherClanIsRemoved) {
  const SharedClan clan = CreateClan("PublicApply");
  In(b, [&] {
    Run(ClanComponent::Apply(std::make_shared<ClanData>(clan->Key, clan->Name), [] {}, FailOnError));
  });
  Wait(1);
  In(a, [&] {
    MainScene::Instance()->OpenPopup<ClanInformationPopup>([&](auto& popup) { popup.Bind(clan); });
    CallOperation(FrontPopup(), "OnManageApplicationsClicked");
  });
  Wait(1);
  In(b, [] { Run(ClanComponent::Create({.name = "Other"}, [] {}, FailOnError)); });
  Wait(1);
  const auto list = [] { return FrontPopup().Object().GetHereOrBelow<ClanManageUserScrollList>(); };
  In(a, [&] {
    ASSERT_EQ(list()->Data.Count(), 1);
    list()->Toggle(0);
    CallOperation(FrontPopup(), "OnAcceptClicked");
  });
  Wait(1);
  In(a, [&] {
    EXPECT_EQ(list()->Data.Count(), 0);
    EXPECT_EQ(ToastMessage::instance()->Object().GetHereOrBelow<Label>(true)->text.GetDisplayedText(),
              Texts::clanError_applicantJoinedAlready());
  });
}

}  // namespace
}  // namespace Viza
