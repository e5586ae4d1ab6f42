// Writes the flags of an emoji font as SVG files into a folder: flag/de.svg, flag/gb-eng.svg …
#include <glib.h>
#include <hb-ot.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

namespace {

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

/// Writes an SVG file that contains the glyph's picture, which is a PNG file in the font. Returns false if it
/// can't, or if the font describes its pictures in another way.
bool WriteFlag(hb_font_t* font, uint32_t glyph, const std::filesystem::path& path) {
  hb_blob_t* png = hb_ot_color_glyph_reference_png(font, glyph);
  unsigned size = 0;
  const char* bytes = hb_blob_get_data(png, &size);
  gchar* text = g_base64_encode(reinterpret_cast<const guchar*>(bytes), size);
  std::ofstream file(path);
  file << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"136\" height=\"128\"><image width=\"136\" "
          "height=\"128\" href=\"data:image/png;base64,"
       << text << "\"/></svg>\n";
  g_free(text);
  hb_blob_destroy(png);
  return size > 0 && file.flush();
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::fprintf(stderr, "usage: draw-flags FONT FOLDER\n");
    return 2;
  }
  hb_font_t* font = hb_font_create(hb_face_create(hb_blob_create_from_file(arguments[1]), 0));
  const std::filesystem::path folder = std::filesystem::path(arguments[2]) / "flag";
  std::filesystem::create_directories(folder);

  std::vector<std::string> codes{"gb-eng", "gb-sct", "gb-wls"};
  for (char a = 'a'; a <= 'z'; ++a)
    for (char b = 'a'; b <= 'z'; ++b) codes.push_back({a, b});
  const uint32_t unknown = FindGlyph(font, FlagEmoji("zz"));  // a code without a flag
  int flagCount = 0;
  for (const std::string& code : codes) {
    // The game's list of flags also contains "lo" for Laos, which isn't a country code.
    const uint32_t glyph = FindGlyph(font, FlagEmoji(code == "lo" ? "la" : code));
    if (glyph == 0 || glyph == unknown) continue;
    if (!WriteFlag(font, glyph, folder / (code + ".svg"))) {
      std::fprintf(stderr, "draw-flags: error: can't write the flag %s. Does %s contain PNG files?\n",
                   code.c_str(), arguments[1]);
      return 1;
    }
    ++flagCount;
  }
  if (flagCount > 0) return 0;
  std::fprintf(stderr, "draw-flags: error: %s contains no flags\n", arguments[1]);
  return 1;
}
