/*
 * Describes a game in a fixed row of coloured labels. Each AddTag picks a colour, and SetLabel
 * writes it with the text into the next unused label. ResetTags must come first for a new game,
 * since its tags would otherwise follow the earlier ones.
 */
#include "popups/modes/tags.h"

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "texts/modes.h"

namespace Viza {

REGISTER_COMPONENT(Tags);

static Colour ColourOf(GameMode mode) {
  switch (mode) {
    case GameMode::Battle:
      return Colour::FromBytes(0xF0, 0x5A, 0x3C);
    case GameMode::Coop:
      return Colour::FromBytes(0x1F, 0xA8, 0x7A);
    case GameMode::Mirror:
      return Colour::FromBytes(0x2F, 0x8F, 0xE0);
    default:
      return Colour::FromBytes(0x8B, 0x4F, 0xF0);
  }
}

void Tags::ResetTags() {
  for (const Ref<SceneObject>& tag : tags) tag->SetActive(false);
  m_index = 0;
}

void Tags::AddTag(GameMode mode) { SetLabel(Texts::GetGameModeString(mode), ColourOf(mode)); }
void Tags::AddTag(std::string_view text) {
  SetLabel(text,
           text == MANAGER_TAG ? Colour::FromBytes(0xD9, 0x93, 0x10) : Colour::FromBytes(0x6A, 0x52, 0xBE));
}

void Tags::SetLabel(std::string_view text, Colour colour) {
  // Extra tags are dropped: with three labels, a fourth changes nothing.
  if (m_index == tags.size()) return;
  SceneObject& tag = *tags[m_index++];
  tag.Get<Image>()->colour = colour;
  tag.GetHereOrBelow<Label>(true)->text = text;
  tag.SetActive(true);
}

}  // namespace Viza
