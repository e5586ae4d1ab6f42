#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/using_engine.h"

/// Standard methods to encrypt, hash and sign data. All strings contain bytes.
namespace Engine::Crypto {

std::string Sha512(std::string_view bytes);
/// Cryptographically secure.
std::string RandomBytes(std::size_t count);

/// Derives a key of any length from a password, with PBKDF2 and HMAC-SHA1.
std::string DeriveKey(std::string_view password, std::string_view salt, int iterations, int length);

/// AES in CBC mode with PKCS7 padding. The key has 32 bytes, the initialisation vector 16.
std::string EncryptAes256(std::string_view bytes, std::string_view key,
                          std::string_view initializationVector);
/// Returns nullopt if the length or padding of the data is wrong. Wrong keys and damaged data aren't always
/// detected.
std::optional<std::string> DecryptAes256(std::string_view bytes, std::string_view key,
                                         std::string_view initializationVector);

// Ed25519. Any 32 random bytes can be a private key.
std::string PublicKeyOf(std::string_view privateKey);
std::string Sign(std::string_view text, std::string_view privateKey);
bool IsSignatureValid(std::string_view text, std::string_view signature, std::string_view publicKey);

}  // namespace Engine::Crypto
