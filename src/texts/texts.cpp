#include <utility>

#include "engine/world.h"
#include "texts/loading_hints.h"
#include "texts/text_table.h"
#include "texts/tuto_text_key.h"

namespace Viza {

static const PerWorld<const TextTable*> s_currentTable{&kEnglishTexts};
static const PerWorld<bool> s_isTableSelected{false};

void Texts::SelectTable(VimoLanguage language) {
  s_currentTable.Get() = &TextTableOf(language);
  s_isTableSelected.Get() = true;
}

Texts::LanguageScope::LanguageScope(VimoLanguage language)
    : m_previousTable(std::exchange(s_currentTable.Get(), &TextTableOf(language))) {}
Texts::LanguageScope::~LanguageScope() { s_currentTable.Get() = m_previousTable; }

bool Texts::IsTableSelected() { return s_isTableSelected; }

std::string_view Texts::Get(TextKey key) { return (*s_currentTable.Get())[static_cast<std::size_t>(key)]; }

// Defines the functions that texts/shop.h and similar headers declare for each key.
namespace Texts {
#define KEY(name) \
  std::string_view name() { return Get(TextKey::name); }
#include "texts/keys.inc"
}  // namespace Texts

std::array<Texts::TextGetter, 18> Texts::loadingHints() {
  return []<std::size_t... i>(std::index_sequence<i...>) {
    constexpr auto kFirst = static_cast<std::size_t>(TextKey::loadingHints1);
    return std::array<TextGetter, 18>{+[] { return Get(static_cast<TextKey>(kFirst + i)); }...};
  }(std::make_index_sequence<18>());
}

std::string_view Texts::GetTutorialText(TutoTextKey key) {
  constexpr auto kFirst = static_cast<std::size_t>(TextKey::tutorialTexts_1_10);
  return Get(static_cast<TextKey>(kFirst + static_cast<std::size_t>(key)));
}

}  // namespace Viza
