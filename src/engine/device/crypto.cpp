#include "engine/device/crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

namespace Engine::Crypto {
namespace {

const unsigned char* InputBytes(std::string_view bytes) {
  return reinterpret_cast<const unsigned char*>(bytes.data());
}
unsigned char* OutputBytes(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

std::string Digest(std::string_view bytes, const EVP_MD* method) {
  std::string digest(static_cast<std::size_t>(EVP_MD_get_size(method)), '\0');
  if (EVP_Digest(bytes.data(), bytes.size(), OutputBytes(digest), nullptr, method, nullptr) != 1)
    throw std::runtime_error("computing a digest failed");
  return digest;
}

enum Direction { kDecrypt = 0, kEncrypt = 1 };

std::optional<std::string> RunAes256(std::string_view bytes, std::string_view key,
                                     std::string_view initializationVector, Direction direction) {
  if (key.size() != 32 || initializationVector.size() != 16)
    throw std::invalid_argument("AES: wrong key or vector length");
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                               EVP_CIPHER_CTX_free);
  std::string result(bytes.size() + 16, '\0');
  int length = 0, rest = 0;
  const bool isDone = EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, InputBytes(key),
                                        InputBytes(initializationVector), direction) == 1 &&
                      EVP_CipherUpdate(cipher.get(), OutputBytes(result), &length, InputBytes(bytes),
                                       static_cast<int>(bytes.size())) == 1 &&
                      EVP_CipherFinal_ex(cipher.get(), OutputBytes(result) + length, &rest) == 1;
  if (!isDone) return std::nullopt;
  result.resize(static_cast<std::size_t>(length + rest));
  return result;
}

}  // namespace

std::string RandomBytes(std::size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(OutputBytes(bytes), static_cast<int>(count)) != 1)
    throw std::runtime_error("generating random bytes failed");
  return bytes;
}

std::string Sha512(std::string_view bytes) { return Digest(bytes, EVP_sha512()); }

std::string DeriveKey(std::string_view password, std::string_view salt, int iterations, int length) {
  std::string key(static_cast<std::size_t>(length), '\0');
  if (PKCS5_PBKDF2_HMAC_SHA1(password.data(), static_cast<int>(password.size()), InputBytes(salt),
                             static_cast<int>(salt.size()), iterations, length, OutputBytes(key)) != 1)
    throw std::runtime_error("deriving a key failed");
  return key;
}

std::string EncryptAes256(std::string_view bytes, std::string_view key,
                          std::string_view initializationVector) {
  return RunAes256(bytes, key, initializationVector, kEncrypt).value();
}

std::optional<std::string> DecryptAes256(std::string_view bytes, std::string_view key,
                                         std::string_view initializationVector) {
  return RunAes256(bytes, key, initializationVector, kDecrypt);
}

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using DigestContext = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

static Key ReadPrivateKey(std::string_view bytes) {
  Key key(EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, InputBytes(bytes), bytes.size()),
          EVP_PKEY_free);
  if (!key) throw std::invalid_argument("Ed25519: wrong key length");
  return key;
}

std::string PublicKeyOf(std::string_view privateKey) {
  std::string key(32, '\0');
  std::size_t length = key.size();
  if (EVP_PKEY_get_raw_public_key(ReadPrivateKey(privateKey).get(), OutputBytes(key), &length) != 1)
    throw std::runtime_error("computing a public key failed");
  return key;
}

std::string Sign(std::string_view text, std::string_view privateKey) {
  const Key key = ReadPrivateKey(privateKey);
  const DigestContext context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  std::string signature(64, '\0');
  std::size_t length = signature.size();
  if (EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get()) != 1 ||
      EVP_DigestSign(context.get(), OutputBytes(signature), &length, InputBytes(text), text.size()) != 1)
    throw std::runtime_error("signing failed");
  return signature;
}

bool IsSignatureValid(std::string_view text, std::string_view signature, std::string_view publicKey) {
  const Key key(
      EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, InputBytes(publicKey), publicKey.size()),
      EVP_PKEY_free);
  const DigestContext context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  return key && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
         EVP_DigestVerify(context.get(), InputBytes(signature), signature.size(), InputBytes(text),
                          text.size()) == 1;
}

}  // namespace Engine::Crypto
