#include "core/components/text_updater.h"

#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(TextUpdater);

void TextUpdater::SetTextUpdaterSource(ITextUpdaterSource* newSource) {
  if (dynamic_cast<Component*>(newSource)) source = newSource;
}

void TextUpdater::OnFrame() {
  if (!source || !text) return;
  if (const auto number = source->GetNumberForTextUpdater(textName)) {
    if (number->value == prevNumber) return;
    prevNumber = number->value;
    text->text = ToText(prevNumber, number->needFormat ? "N0" : "");
  } else if (std::string now = source->GetTextForTextUpdater(textName); now != prevText) {
    text->text = prevText = std::move(now);
  }
}

}  // namespace Viza
