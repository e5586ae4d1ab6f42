#pragma once
#include <functional>
#include <vector>

#include "core/scenes/scene_event_bus.h"
#include "engine/ui/recycling_list.h"
#include "records/clans/clan_messages.h"

namespace Viza {

/// The chat of the player's clan, with the newest message at the bottom. Older pages are loaded when the
/// player scrolls up.
class ChatMessageScrollList : public RecyclingList {
 public:
  ListItems<ClanMessagePtr> Data{*this};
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
  void OnMessageReceived(const ClanMessagePtr& message);
  void RemoveInvitation(const std::function<bool(const ShareGameMessage&)>& matches);
  void FetchItems();
  void UpdateEmptyNotice();

  Ref<SceneObject> emptyObject;  // shown while the chat has no messages
  std::vector<SceneEventSubscribeKey> m_subscribeKeys;
  RoutineHandle m_channelRoutine;  // loads a page of older messages
  COMPONENT(ChatMessageScrollList, RecyclingList, emptyObject, Preview, PreviewGames, PreviewEmpty)
};

}  // namespace Viza
