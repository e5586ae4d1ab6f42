#pragma once
#include <functional>
#include <vector>

#include "core/scenes/scene_event_bus.h"
#include "engine/ui/recycling_list.h"
#include "records/clans/clan_messages.h"

namespace Viza {

/// What is said in the player's clan, the newest at the foot. Older pages come as he goes up.
class ChatMessageScrollList : public RecyclingList {
 public:
  ListItems<SharedClanMessage> Data{*this};
  void UpdateViewsHolder(ViewsHolder& holder) override;

  void OnCreated() override;
  void OnEnabled() override { OnSubscribed(); }
  void OnDisabled() override;
  void OnDestroyed() override;
  void Preview();
  void PreviewGames();
  void PreviewEmpty();

 private:
  void OnSubscribed();
  void OnMessageReceived(const SharedClanMessage& message);
  void RemoveInvitation(const std::function<bool(const ShareGameMessage&)>& isMeant);
  void FetchItems();
  void ShowWhetherEmpty();

  Ref<SceneObject> emptyObject;  // invites to say the first word
  std::vector<SceneEventSubscribeKey> m_subscribeKeys;
  RoutineHandle m_channelRoutine;  // while an older page is on its way
  COMPONENT(ChatMessageScrollList, RecyclingList, emptyObject, Preview, PreviewGames, PreviewEmpty)
};

}  // namespace Viza
