/*
 * Converts bytes to and from text that can travel in addresses, forms and other text formats.
 * Percent and hexadecimal encoding work on one byte at a time, while Base64 is left to OpenSSL,
 * with sizes and padding worked out here.
 */
#include "engine/device/encoding.h"

#include <openssl/evp.h>

#include <charconv>

namespace Engine {

static const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

std::string PercentEncode(std::string_view text) {
  constexpr std::string_view kUnreservedCharacters =
      "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
  constexpr char kDigits[] = "0123456789ABCDEF";
  std::string encoded;
  for (const char c : text) {
    if (kUnreservedCharacters.find(c) != std::string_view::npos) {
      encoded += c;
    } else {
      // A negative char would give a negative index into kDigits. As an unsigned byte, a space
      // (0x20) gives the digits 2 and 0, so "%20".
      const auto byte = static_cast<unsigned char>(c);
      encoded += {'%', kDigits[byte >> 4], kDigits[byte & 15]};
    }
  }
  return encoded;
}

std::string PercentDecode(std::string_view text) {
  std::string decoded;
  for (std::size_t i = 0; i < text.size(); ++i) {
    unsigned char byte = 0;
    const char* end = text.data() + i + 3;
    // Both digits must be read. In "%4g" the parser stops after the 4, so the percent sign is
    // copied as it is. The length check comes first, so that a "%4" at the end of the text isn't
    // read past its end.
    if (text[i] == '%' && i + 2 < text.size() && std::from_chars(end - 2, end, byte, 16).ptr == end) {
      decoded += static_cast<char>(byte);
      i += 2;
    } else {
      decoded += text[i];
    }
  }
  return decoded;
}

std::string ToHex(std::string_view bytes) {
  constexpr char kDigits[] = "0123456789abcdef";
  std::string text;
  for (const unsigned char byte : bytes) text += {kDigits[byte >> 4], kDigits[byte & 15]};
  return text;
}

std::string ToBase64(std::string_view bytes) {
  // The library also writes a final zero. Every std::string has space for it.
  std::string text((bytes.size() + 2) / 3 * 4, '\0');
  EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), Bytes(bytes),
                  static_cast<int>(bytes.size()));
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  constexpr std::string_view kDigits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  // At most two signs count as padding. Any other '=' is then among the digits and makes the text
  // invalid, as in "====".
  const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  const std::size_t digits = text.size() - padding;
  if (text.size() % 4 != 0 || text.substr(0, digits).find_first_not_of(kDigits) != std::string_view::npos)
    return std::nullopt;
  // Four digits give three bytes. "TQ==" is decoded to three bytes, and cutting off its padding of
  // 2 leaves the single byte "M". An empty text gives an empty string, not nullopt.
  std::string bytes(text.size() / 4 * 3, '\0');
  EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), Bytes(text), static_cast<int>(text.size()));
  bytes.resize(bytes.size() - padding);  // the library decodes the padding, too
  return bytes;
}

}  // namespace Engine
