#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/in_game.h"

/// The standard methods by which stored and sent data is enciphered or named. All texts are bytes.
namespace Engine::Crypto {

std::string Sha512(std::string_view bytes);
/// That nobody can guess.
std::string RandomBytes(std::size_t count);

/// PBKDF2 with HMAC-SHA1: a key of any length from a password.
std::string DeriveKey(std::string_view password, std::string_view salt, int iterations, int length);

/// AES in CBC mode with PKCS7 padding: a key of 32 bytes, an initialisation vector of 16.
std::string EncryptAes256(std::string_view bytes, std::string_view key, std::string_view vector);
/// Nothing when the key is wrong or the bytes are damaged, as far as the padding shows it.
std::optional<std::string> DecryptAes256(std::string_view bytes, std::string_view key,
                                         std::string_view vector);

// Ed25519: any 32 random bytes are a private key, and only who has them can sign.
std::string PublicKeyOf(std::string_view privateKey);
std::string Sign(std::string_view text, std::string_view privateKey);
bool IsSigned(std::string_view text, std::string_view signature, std::string_view publicKey);

}  // namespace Engine::Crypto
