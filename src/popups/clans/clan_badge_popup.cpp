/*
 * Combines an emblem list and a colour picker into one badge. Both raise an event on a change, and
 * ShowBadge then reads the current choice from each, so the popup keeps no copy. Saving raises
 * Saved with the two values and closes the popup.
 */
#include "popups/clans/clan_badge_popup.h"

#include "popups/clans/badge_color_picker.h"
#include "records/clans/clan_records.h"

namespace Viza {

REGISTER_COMPONENT(ClanEmblemScrollList);
REGISTER_COMPONENT(ClanEmblemView);
REGISTER_COMPONENT(ClanBadgePopup);

// ---- Emblems

void ClanEmblemScrollList::OnCreated() {
  RecyclingList::OnCreated();
  OnItemsReplaced(kClanEmblemCount);
}

void ClanEmblemScrollList::Select(int emblemIndex) {
  // Must be stored before the event, since ShowBadge reads the index from the list and ignores the
  // argument.
  m_selectedIndex = emblemIndex;
  Refresh();
  Selected.Raise(emblemIndex);
}

void ClanEmblemScrollList::UpdateViewsHolder(ViewsHolder& holder) {
  holder.View<ClanEmblemView>().Bind(holder.itemIndex, *this);
}

void ClanEmblemView::Bind(int index, ClanEmblemScrollList& list) {
  m_index = index;
  m_list = &list;
  image->sprite = ClanBadge::GetEmblemSprite(index);
  selectedIcon->SetActive(index == list.SelectedEmblemIndex());
}

// ---- The badge

void ClanBadgePopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
  emblemScrollList->Selected.Add(this, [this](int) { ShowBadge(); });
  colorPicker->ColourChanged.Add(this, [this] { ShowBadge(); });
}

void ClanBadgePopup::SetPrevious(const ClanBadge& previous) {
  // The colour comes first because Populate raises no event. Select does, and the badge is then
  // drawn with both new values.
  colorPicker->Populate(previous.Color());
  emblemScrollList->Select(previous.EmblemIndex());
  emblemScrollList->ScrollTo(previous.EmblemIndex());
}

void ClanBadgePopup::ShowBadge() {
  const Colour colour = colorPicker->ModifiedColor();
  badge->Bind(emblemScrollList->SelectedEmblemIndex(), colour);
  // The comparison is exact and the picker rounds to 8 bits per channel, so a swatch's colour must
  // be a multiple of 1/255 to be marked.
  for (std::size_t i = 0; i < swatches.size(); ++i) swatchMarks[i]->SetActive(swatches[i]->colour == colour);
}

void ClanBadgePopup::OnPreviewColorClicked(int swatch) {
  // The swatch also becomes the picker's original colour, to which Cancel returns. An index out of
  // range throws.
  colorPicker->Populate(swatches.at(static_cast<std::size_t>(swatch))->colour);
  ShowBadge();
}

void ClanBadgePopup::OnSavedButtonClicked() {
  Saved.Raise(emblemScrollList->SelectedEmblemIndex(), colorPicker->ModifiedColor());
  Close();
}

void ClanBadgePopup::CloseByManager() {
  Popup::CloseByManager();
  // Otherwise a listener from this opening would also receive the badge saved in the next one.
  Saved.RemoveCodeHandlers();
}

void ClanBadgePopup::Preview() {
  // SetPrevious reads the emblem and colour back from the badge, so it must be bound first.
  badge->Bind(3, swatches.at(1)->colour);
  SetPrevious(*badge);
}

}  // namespace Viza
