// Writes the flags of the installed emoji font as SVG files into a folder: flag/de.svg, flag/gb-eng.svg …
#include <fontconfig/fontconfig.h>
#include <glib.h>
#include <hb-ft.h>
#include <png.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

namespace {

const char* const kFontFamily = "Noto Color Emoji";

std::string FindFont() {
  FcPattern* pattern = FcPatternBuild(nullptr, FC_FAMILY, FcTypeString, kFontFamily, nullptr);
  FcConfigSubstitute(nullptr, pattern, FcMatchPattern);
  FcDefaultSubstitute(pattern);
  FcResult result;
  FcPattern* found = FcFontMatch(nullptr, pattern, &result);
  FcChar8 *file = nullptr, *family = nullptr;
  std::string path;
  // If the font isn't installed, fontconfig returns another one.
  if (found && FcPatternGetString(found, FC_FAMILY, 0, &family) == FcResultMatch &&
      std::string(reinterpret_cast<char*>(family)) == kFontFamily &&
      FcPatternGetString(found, FC_FILE, 0, &file) == FcResultMatch)
    path = reinterpret_cast<char*>(file);
  if (found) FcPatternDestroy(found);
  FcPatternDestroy(pattern);
  return path;
}

/// Returns the emoji of a flag. For a country such as "de", this is two regional indicators. For a region
/// such as "gb-eng", it is a black flag, followed by the code in tag characters.
std::u32string FlagEmoji(const std::string& code) {
  std::u32string text;
  if (code.size() == 2) {
    for (char c : code) text += char32_t(0x1F1E6 + c - 'a');
    return text;
  }
  text += char32_t(0x1F3F4);
  for (char c : code)
    if (c != '-') text += char32_t(0xE0000 + c);
  return text + char32_t(0xE007F);
}

/// Returns the glyph of the text, or 0 if the font has no single glyph for it.
uint32_t FindGlyph(hb_font_t* font, const std::u32string& text) {
  hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), int(text.size()), 0, -1);
  hb_buffer_guess_segment_properties(buffer);
  hb_shape(font, buffer, nullptr, 0);
  unsigned count = 0;
  const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
  const uint32_t glyph = count == 1 ? glyphs[0].codepoint : 0;
  hb_buffer_destroy(buffer);
  return glyph;
}

std::string EncodePng(const FT_Bitmap& bitmap) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = bitmap.width;
  image.height = bitmap.rows;
  image.format = PNG_FORMAT_BGRA;
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::string bytes(size, '\0');
  if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, bitmap.buffer, bitmap.pitch, nullptr))
    return "";
  bytes.resize(size);
  return bytes;
}

bool WriteFlag(FT_Face face, uint32_t glyph, const std::filesystem::path& path) {
  if (FT_Load_Glyph(face, glyph, FT_LOAD_COLOR) != 0) return false;
  const FT_Bitmap& bitmap = face->glyph->bitmap;
  if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return false;
  // The font's colours are multiplied by alpha, those of a PNG aren't.
  for (unsigned i = 0; i < bitmap.rows * bitmap.width; ++i) {
    uint8_t* pixel = bitmap.buffer + i / bitmap.width * bitmap.pitch + i % bitmap.width * 4;
    for (int c = 0; c < 3 && pixel[3] > 0; ++c) pixel[c] = uint8_t(std::min(255, pixel[c] * 255 / pixel[3]));
  }
  const std::string png = EncodePng(bitmap);
  gchar* text = g_base64_encode(reinterpret_cast<const guchar*>(png.data()), png.size());
  std::ofstream file(path);
  file << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << bitmap.width << "\" height=\""
       << bitmap.rows << "\"><image width=\"" << bitmap.width << "\" height=\"" << bitmap.rows
       << "\" href=\"data:image/png;base64," << text << "\"/></svg>\n";
  g_free(text);
  return !png.empty() && file.flush();
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    std::fprintf(stderr, "usage: draw-flags FOLDER\n");
    return 2;
  }
  const std::filesystem::path folder = std::filesystem::path(arguments[1]) / "flag";
  std::filesystem::create_directories(folder);

  FT_Library library;
  FT_Face face;
  const std::string path = FindFont();
  if (path.empty() || FT_Init_FreeType(&library) != 0 || FT_New_Face(library, path.c_str(), 0, &face) != 0 ||
      FT_Select_Size(face, 0) != 0) {
    std::fprintf(stderr, "draw-flags: error: the font \"%s\" is missing\n", kFontFamily);
    return 1;
  }
  hb_font_t* font = hb_ft_font_create_referenced(face);

  std::vector<std::string> codes{"gb-eng", "gb-sct", "gb-wls"};
  for (char a = 'a'; a <= 'z'; ++a)
    for (char b = 'a'; b <= 'z'; ++b) codes.push_back({a, b});
  const uint32_t unknown = FindGlyph(font, FlagEmoji("zz"));  // a code without a flag
  for (const std::string& code : codes) {
    // The game's list of flags also contains "lo" for Laos, which isn't a country code.
    const uint32_t glyph = FindGlyph(font, FlagEmoji(code == "lo" ? "la" : code));
    if (glyph == 0 || glyph == unknown) continue;
    if (!WriteFlag(face, glyph, folder / (code + ".svg"))) {
      std::fprintf(stderr, "draw-flags: error: the flag %s can't be written\n", code.c_str());
      return 1;
    }
  }
  hb_font_destroy(font);
  FT_Done_Face(face);
  FT_Done_FreeType(library);
}
