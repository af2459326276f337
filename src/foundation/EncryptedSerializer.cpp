/*
 * Encrypts and decrypts whole texts with one 32-byte string, the key in front and the vector
 * behind it. The constructors fill and check that string; after that, files and hexadecimal digits
 * take the same way through runCipher(). That function gives no value on failure, which
 * SaveEncrypted() and LoadEncrypted() turn into exceptions and Decrypt() into an empty text.
 */
#include "foundation/EncryptedSerializer.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <charconv>
#include <memory>
#include <optional>
#include <stdexcept>

#include "engine/Files.h"

namespace mirrowen {
namespace {

constexpr size_t KeySize = 16, BlockSize = 16;

unsigned char* bytesOf(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
const unsigned char* bytesOf(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

enum class Direction { Decrypt = 0, Encrypt = 1 };

std::optional<std::string> runCipher(Direction direction,
                                     std::string_view keyAndVector,
                                     std::string_view input) {
  const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(),
                                                                          EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes when encrypting, so the output may need one block more than the
  // input: 16 bytes become 32.
  std::string output(input.size() + BlockSize, '\0');
  int size = 0, rest = 0;
  // When decrypting, the final call checks the padding, so bytes that don't end in a valid one
  // give no value.
  const bool done =
      EVP_CipherInit_ex(cipher.get(),
                        EVP_aes_128_cbc(),
                        nullptr,
                        bytesOf(keyAndVector),
                        bytesOf(keyAndVector.substr(KeySize)),
                        int(direction)) &&
      EVP_CipherUpdate(cipher.get(), bytesOf(output), &size, bytesOf(input), int(input.size())) &&
      EVP_CipherFinal_ex(cipher.get(), bytesOf(output) + size, &rest);
  if (!done) return {};
  // Cuts off the spare room: 32 bytes that hold a text of 20 give 16 from the update and 4 from
  // the final call.
  output.resize(size_t(size + rest));
  return output;
}

}  // namespace

EncryptedSerializer::EncryptedSerializer(const std::filesystem::path& keyFile) {
  if (std::optional<std::string> stored = engine::readFile(keyFile)) {
    m_keyAndVector = std::move(*stored);
  } else {
    m_keyAndVector.resize(KeySize + BlockSize);
    if (RAND_bytes(bytesOf(m_keyAndVector), KeySize + BlockSize) != 1)
      throw std::runtime_error("no random bytes");
    // Without the stored copy, the next start would draw another key and could not read what this
    // one wrote.
    engine::replaceFile(keyFile, m_keyAndVector);
  }
  if (m_keyAndVector.size() != KeySize + BlockSize)
    throw std::runtime_error(keyFile.string() + " holds no key");
}

EncryptedSerializer::EncryptedSerializer(std::string_view key, std::string_view vector)
    : m_keyAndVector(std::string(key).append(vector)) {
  // Checked one by one, since 15 and 17 bytes also add up to 32 but would be split in the wrong
  // place.
  if (key.size() != KeySize || vector.size() != BlockSize)
    throw std::invalid_argument("the key and the vector take 16 bytes each");
}

void EncryptedSerializer::SaveEncrypted(const std::filesystem::path& file, std::string_view contents) const {
  const std::optional<std::string> encrypted = runCipher(Direction::Encrypt, m_keyAndVector, contents);
  if (!encrypted) throw std::runtime_error("can't encrypt " + file.string());
  engine::replaceFile(file, *encrypted);
}

std::string EncryptedSerializer::LoadEncrypted(const std::filesystem::path& file) const {
  const std::optional<std::string> encrypted = engine::readFile(file);
  if (!encrypted) throw std::runtime_error("there is no " + file.string());
  std::optional<std::string> contents = runCipher(Direction::Decrypt, m_keyAndVector, *encrypted);
  if (!contents) throw std::runtime_error(file.string() + " is damaged or was written with another key");
  if (contents->starts_with("\xEF\xBB\xBF")) contents->erase(0, 3);  // says only that it is UTF-8
  return std::move(*contents);
}

std::string EncryptedSerializer::Encrypt(std::string_view text) const {
  static constexpr char digits[] = "0123456789abcdef";
  const std::optional<std::string> bytes = runCipher(Direction::Encrypt, m_keyAndVector, text);
  std::string encrypted;
  for (const char byte : bytes.value()) {
    // The cast keeps bytes from 128 up from becoming negative indices where char is signed; byte
    // 175 gives "af".
    encrypted += digits[uint8_t(byte) >> 4];
    encrypted += digits[uint8_t(byte) & 15];
  }
  return encrypted;
}

std::string EncryptedSerializer::Decrypt(std::string_view digits) const {
  std::string bytes;
  // Takes two digits at a time and leaves out a single one at the end.
  for (size_t i = 0; i + 1 < digits.size(); i += 2) {
    int byte = 0;
    std::from_chars(digits.data() + i, digits.data() + i + 2, byte, 16);
    bytes += char(byte);
  }
  return runCipher(Direction::Decrypt, m_keyAndVector, bytes).value_or("");
}

}  // namespace mirrowen
