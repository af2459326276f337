#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace mirrowen {

// Keeps texts in encrypted files: the whole file is the UTF-8 text in AES-128, CBC mode, PKCS#7 padding. The
// key and the vector, 16 bytes each, belong to this installation alone; they are drawn at first use into a
// file that only its owner can read.
class EncryptedSerializer {
 public:
  explicit EncryptedSerializer(const std::filesystem::path& keyFile);
  // For files of another tool or installation. Throws for other lengths.
  EncryptedSerializer(std::string_view key, std::string_view vector);

  void SaveEncrypted(const std::filesystem::path& file, std::string_view contents) const;
  // Throws for a file that is missing, was written with another key, or is damaged.
  std::string LoadEncrypted(const std::filesystem::path& file) const;

  // For short secrets within other files, as hexadecimal digits. The same text always gives the same ones.
  std::string Encrypt(std::string_view text) const;
  // Empty for what this key has not encrypted.
  std::string Decrypt(std::string_view digits) const;

 private:
  std::string m_keyAndVector;
};

}  // namespace mirrowen
