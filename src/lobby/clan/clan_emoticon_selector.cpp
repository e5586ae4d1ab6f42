#include "lobby/clan/clan_emoticon_selector.h"

#include <algorithm>

#include "player/player_data.h"
#include "rules/rewards/emoticon_types.h"
#include "widgets/has_touch_begun_outside.h"

namespace Viza {

REGISTER_COMPONENT(ClanEmoticonSelector);

static std::vector<Emoticon::Types> GetPlayerEmoticons() {
  const PlayerData& player = PlayerData::instance();
  std::vector<Emoticon::Types> all;
  const auto add = [&](const auto& emoticons) {
    for (const Emoticon::Types type : emoticons)
      if (std::ranges::find(all, type) == all.end()) all.push_back(type);
  };
  add(player.EmoticonDeck());
  add(Emoticon::Builtin);
  add(player.emoticons);
  return all;
}

void ClanEmoticonSelector::OnCreated() {
  for (const Ref<UIEmoticon>& cell : uiEmoticons)
    cell->Clicked = [this](UIEmoticon& clicked) {
      if (OnEmojiClicked) OnEmojiClicked(clicked.Type());
      SetActive(false);
    };
}

void ClanEmoticonSelector::OnFrame() {
  if (IsOpen() && HasTouchBegunOutside(Object())) SetActive(false);
}

void ClanEmoticonSelector::SetActive(bool active) {
  if (active) {
    m_emoticons = GetPlayerEmoticons();
    SetPage(m_page);
  }
  root->SetActive(active);
}

void ClanEmoticonSelector::SetPage(int page) {
  const std::size_t size = uiEmoticons.size(), start = static_cast<std::size_t>(page) * size;
  if (page < 0 || start >= m_emoticons.size()) return;
  m_page = page;
  prevButton->interactable = page > 0;
  nextButton->interactable = start + size < m_emoticons.size();
  for (std::size_t i = 0; i < size; ++i) {
    const bool hasEmoticon = start + i < m_emoticons.size();
    uiEmoticons[i]->Object().SetActive(hasEmoticon);
    if (hasEmoticon) uiEmoticons[i]->Bind(m_emoticons[start + i]);
  }
}

}  // namespace Viza
