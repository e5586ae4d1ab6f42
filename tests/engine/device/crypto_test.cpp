/*
 * Checks hashing, key derivation, encryption, signatures and text encodings against fixed expected
 * values and by round trips. Binary results are compared as hexadecimal text, and damaged input
 * must yield nullopt or false instead of an exception.
 */
#include "engine/device/crypto.h"

#include <gtest/gtest.h>

#include "engine/device/encoding.h"

namespace Engine {
namespace {

// Turns two digits at a time into one byte, so "6b" becomes 107. The text needs an even length,
// and std::stoi throws if a pair doesn't start with a hexadecimal digit.
std::string FromHex(std::string_view text) {
  std::string bytes;
  for (std::size_t i = 0; i < text.size(); i += 2)
    bytes += static_cast<char>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16));
  return bytes;
}

TEST(Crypto, MatchesPublishedTestVectors) {
  EXPECT_EQ(ToHex(Crypto::Sha512("abc")),
            "ddaf35a193617abacc417349ae20413112e6fa4e89a97ea20a9eeee64b55d39a"
            "2192992a274fc1a836ba3c23a3feebbd454d4423643ce80e2a9ac94fa54ca49f");
  EXPECT_EQ(ToHex(Crypto::DeriveKey("password", "salt", 4096, 20)),
            "4b007901b765489abead49d926f721d065a429c1");
  const std::string key = FromHex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
  const std::string vector = FromHex("000102030405060708090a0b0c0d0e0f");
  const std::string sealed = Crypto::EncryptAes256(FromHex("6bc1bee22e409f96e93d7e117393172a"), key, vector);
  EXPECT_EQ(sealed.size(), 32u) << "a full block gets a whole block of padding";
  // Just the first 16 bytes are compared, because the second block holds nothing but encrypted
  // padding.
  EXPECT_EQ(ToHex(sealed.substr(0, 16)), "f58c4c04d6e5f1ba779eabfb5f7bfbd6");
}

TEST(Crypto, DecryptsIntactDataOnly) {
  const std::string key(32, 'k'), vector(16, 'v');
  // The lengths 0, 5, 16 and 24 cover an empty text, a partial block, exactly one block and more
  // than one.
  for (const std::string plain : {"", "short", "sixteen letters!", "some more than one block"}) {
    const std::string sealed = Crypto::EncryptAes256(plain, key, vector);
    EXPECT_EQ(Crypto::DecryptAes256(sealed, key, vector), plain);
    // Without its first byte the data is no longer a multiple of 16 bytes long, for example 15
    // instead of 16.
    EXPECT_EQ(Crypto::DecryptAes256(sealed.substr(1), key, vector), std::nullopt);
  }
  // Even an empty text is sealed as a block of padding, so empty data can't be the result of
  // encryption.
  EXPECT_EQ(Crypto::DecryptAes256("", key, vector), std::nullopt);
}

TEST(Crypto, VerifiesSignatures) {
  const std::string key(32, 'k'), signature = Crypto::Sign("text", key), mine = Crypto::PublicKeyOf(key);
  EXPECT_TRUE(Crypto::IsSignatureValid("text", signature, mine));
  EXPECT_FALSE(Crypto::IsSignatureValid("another", signature, mine));
  EXPECT_FALSE(Crypto::IsSignatureValid("text", signature, Crypto::PublicKeyOf(std::string(32, 'x'))));
  EXPECT_FALSE(Crypto::IsSignatureValid("text", "", mine));
  EXPECT_FALSE(Crypto::IsSignatureValid("text", signature, "short"));
}

TEST(Encoding, ConvertsToAndFromBase64) {
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xFF\xFE\xFD", "//79"}};
  for (const auto& [bytes, text] : cases) {
    EXPECT_EQ(ToBase64(bytes), text);
    EXPECT_EQ(FromBase64(text), bytes);
  }
  // Decoding is strict: padding is required and must come last, and line breaks, spaces and the
  // URL variant's "-" and "_" are refused.
  for (const char* broken : {"Zg=", "Zg", "Z===", "Zm9v\n\n\n\n", "Zg==Zg==", "Z-_v", "    "})
    EXPECT_EQ(FromBase64(broken), std::nullopt) << broken;
}

TEST(Encoding, PercentEncodesReservedCharacters) {
  EXPECT_EQ(PercentEncode("aZ09-._~"), "aZ09-._~");
  EXPECT_EQ(PercentEncode("../a b&c=한\n"), "..%2Fa%20b%26c%3D%ED%95%9C%0A");
}

}  // namespace
}  // namespace Engine
