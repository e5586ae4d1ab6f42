#include "lobby/chat/contents_result_component.h"

#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "popups/modes/share_game_result_popup.h"
#include "texts/battle.h"
#include "texts/clans.h"

namespace Viza {

REGISTER_COMPONENT(ContentsResultComponent);

static std::string_view TitleOf(ContentsMessageTypes type) {
  return type == ContentsMessageTypes::ShareCoopResult ? Texts::clanChatMessage_ShareCoopTitle()
         : type == ContentsMessageTypes::ShareWeeklyDungeonResult
             ? Texts::clanChatMessage_ShareClanDungeonTitle()
             : Texts::clanChatMessage_ShareBattleTitle();
}

void ContentsResultComponent::Show(const ClanMessage& message) {
  m_result = static_cast<const ShareGameResultMessage&>(message);
  const bool isDuel = m_result.contentsType == ContentsMessageTypes::ShareBattleResult;
  const bool isDungeon = m_result.contentsType == ContentsMessageTypes::ShareWeeklyDungeonResult;
  const bool hasWinner = isDuel && (m_result.sharer.win || m_result.joiner.win);
  titleText->text = TitleOf(m_result.contentsType);
  sharerNicknameLabel->text = m_result.sharer.nickname;
  joinerNicknameLabel->text = m_result.joiner.nickname;
  sharerWinObject->SetActive(isDuel && m_result.sharer.win);
  sharerLoseObject->SetActive(hasWinner && !m_result.sharer.win);
  joinerWinObject->SetActive(isDuel && m_result.joiner.win);
  joinerLoseObject->SetActive(hasWinner && !m_result.joiner.win);
  versusObject->SetActive(isDuel);
  waveCountLabel->Object().SetActive(!isDuel);
  waveCountLabel->text = Format(Texts::coopResultWaveText(), m_result.waveRound);
  cleared->SetActive(isDungeon && m_result.cleared);
  failed->SetActive(isDungeon && !m_result.cleared);
}

void ContentsResultComponent::OnDetailClicked() {
  Spotlight::sceneCommand()->OpenPopup<ShareGameResultPopup>(
      [this](ShareGameResultPopup& popup) { popup.SetResult(m_result); });
}

}  // namespace Viza
