#include "engine/draw/fonts.h"

#include <fontconfig/fontconfig.h>
#include <hb-ot.h>

#include <algorithm>
#include <map>

#include "engine/draw/text_source.h"
#include "engine/log.h"
#include "engine/unicode.h"
#include "engine/world.h"

namespace Engine {

static std::shared_ptr<const FontFace> OpenFace(const char* family, int weight) {
  const std::unique_ptr<FcPattern, void (*)(FcPattern*)> wanted(FcPatternCreate(), FcPatternDestroy);
  FcPatternAddString(wanted.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>(family));
  FcPatternAddInteger(wanted.get(), FC_WEIGHT, weight);
  FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
  FcDefaultSubstitute(wanted.get());
  FcResult result;
  const std::unique_ptr<FcPattern, void (*)(FcPattern*)> found(FcFontMatch(nullptr, wanted.get(), &result),
                                                               FcPatternDestroy);
  FcChar8* file = nullptr;
  if (!found || FcPatternGetString(found.get(), FC_FILE, 0, &file) != FcResultMatch) return nullptr;
  auto face = std::make_shared<FontFace>();
  face->file = reinterpret_cast<const char*>(file);
  FcPatternGetInteger(found.get(), FC_INDEX, 0, &face->index);

  hb_blob_t* blob = hb_blob_create_from_file(face->file.c_str());
  hb_face_t* hbFace = hb_face_create(blob, static_cast<unsigned>(face->index));
  face->shaper.reset(hb_font_create(hbFace), hb_font_destroy);
  face->unitsPerEm = static_cast<float>(hb_face_get_upem(hbFace));
  hb_face_destroy(hbFace);
  hb_blob_destroy(blob);
  return face;
}

/// Returns the font family for Han characters, whose shapes depend on the language.
static const char* CjkFamilyOf(std::string_view language) {
  if (language == "ko") return "Noto Sans CJK KR";
  if (language == "zh-cn") return "Noto Sans CJK SC";
  if (language == "zh-tw") return "Noto Sans CJK TC";
  return "Noto Sans CJK JP";
}

using Faces = std::map<std::pair<std::string, int>, std::shared_ptr<const FontFace>>;
static PerWorld<Faces> s_faces;  // shared by all languages
static PerWorld<std::map<std::pair<std::string, FontWeight>, FontChain>> s_chains;

static std::shared_ptr<const FontFace> GetOrOpenFace(const char* family, FontWeight fontWeight) {
  const int weight = fontWeight == FontWeight::Black ? FC_WEIGHT_BLACK : FC_WEIGHT_BOLD;
  auto& face = s_faces.Get()[{family, weight}];
  if (!face) face = OpenFace(family, weight);
  return face;
}

static FontChain MakeChain(const std::string& language, FontWeight weight) {
  FontChain chain;
  for (const char* family : {"Noto Sans", CjkFamilyOf(language), "Noto Sans Symbols", "Noto Sans Math"})
    if (const auto face = GetOrOpenFace(family, weight)) chain.faces.push_back(face);
  if (chain.faces.empty()) {
    LogError("No font found, so texts are invisible. Install the Noto fonts.");
    return chain;
  }
  hb_font_extents_t extents;
  if (hb_font_get_h_extents(chain.faces[0]->shaper.get(), &extents)) {
    chain.ascender = static_cast<float>(extents.ascender) / chain.faces[0]->unitsPerEm;
    chain.descender = static_cast<float>(-extents.descender) / chain.faces[0]->unitsPerEm;
  }
  return chain;
}

static FontChain& GetOrCreateChain(FontWeight weight) {
  auto& chains = s_chains.Get();
  const std::pair key(Language(), weight);
  const auto found = chains.find(key);
  return found != chains.end() ? found->second
                               : chains.emplace(key, MakeChain(key.first, weight)).first->second;
}
const FontChain& FontsFor(FontWeight weight) { return GetOrCreateChain(weight); }

static const char* FamilyFor(char32_t character) {
  static constexpr std::pair<hb_script_t, const char*> kFamilies[] = {
      {HB_SCRIPT_ARABIC, "Noto Sans Arabic"},       {HB_SCRIPT_HEBREW, "Noto Sans Hebrew"},
      {HB_SCRIPT_THAI, "Noto Sans Thai"},           {HB_SCRIPT_DEVANAGARI, "Noto Sans Devanagari"},
      {HB_SCRIPT_BENGALI, "Noto Sans Bengali"},     {HB_SCRIPT_TAMIL, "Noto Sans Tamil"},
      {HB_SCRIPT_TELUGU, "Noto Sans Telugu"},       {HB_SCRIPT_GUJARATI, "Noto Sans Gujarati"},
      {HB_SCRIPT_GURMUKHI, "Noto Sans Gurmukhi"},   {HB_SCRIPT_KANNADA, "Noto Sans Kannada"},
      {HB_SCRIPT_MALAYALAM, "Noto Sans Malayalam"}, {HB_SCRIPT_SINHALA, "Noto Sans Sinhala"},
      {HB_SCRIPT_KHMER, "Noto Sans Khmer"},         {HB_SCRIPT_LAO, "Noto Sans Lao"},
      {HB_SCRIPT_MYANMAR, "Noto Sans Myanmar"},     {HB_SCRIPT_GEORGIAN, "Noto Sans Georgian"},
      {HB_SCRIPT_ARMENIAN, "Noto Sans Armenian"},   {HB_SCRIPT_ETHIOPIC, "Noto Sans Ethiopic"},
  };
  const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
  for (const auto& [known, family] : kFamilies)
    if (known == script) return family;
  return "Noto Color Emoji";
}

const FontChain& LoadFontsFor(FontWeight weight, std::u32string_view text) {
  constexpr char32_t kFirstUncommonCharacter = 0x500;
  FontChain& chain = GetOrCreateChain(weight);
  for (const char32_t character : text) {
    if (character < kFirstUncommonCharacter || chain.CanDraw(character)) continue;
    const auto face = GetOrOpenFace(FamilyFor(character), weight);
    if (face && std::ranges::find(chain.faces, face) == chain.faces.end()) chain.faces.push_back(face);
  }
  return chain;
}

static bool HasGlyph(const FontFace& face, char32_t character) {
  hb_codepoint_t glyph;
  return hb_font_get_nominal_glyph(face.shaper.get(), character, &glyph);
}
std::uint8_t FontChain::FaceIndexFor(char32_t character) const {
  for (std::size_t i = 0; i < faces.size(); ++i)
    if (HasGlyph(*faces[i], character)) return static_cast<std::uint8_t>(i);
  return 0;
}
bool FontChain::CanDraw(char32_t character) const {
  return std::ranges::any_of(faces, [=](const auto& face) { return HasGlyph(*face, character); });
}

std::string_view FindMissingFontPackage(std::string_view text) {
  constexpr char32_t kFirstCjkCharacter = 0x2E80;
  for (const char32_t character : DecodeUtf8(text))
    if (!FontsFor(FontWeight::Bold).CanDraw(character))
      return character < kFirstCjkCharacter ? "fonts-noto-core" : "fonts-noto-cjk";
  return {};
}

}  // namespace Engine
