/*
 * Checks that text saved in encrypted form can be read back with the secret from a key file.
 * Nearly every step makes a new serializer, so only the key file and the data file can carry
 * anything from saving to loading.
 */
#include <gtest/gtest.h>

#include "engine/Files.h"
#include "foundation/EncryptedSerializer.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

class EncryptedSerializerTests : public testing::Test {
 protected:
  engine::TemporaryFolder folder;
  // Both are built from folder and must stay declared after it.
  const std::filesystem::path key = folder.path / "key", file = folder.path / "store/data";
};

TEST_F(EncryptedSerializerTests, GivesBackWhatItsInstallationSaved) {
  EncryptedSerializer(key).SaveEncrypted(file, "A longer text that a shorter one replaces");
  EncryptedSerializer(key).SaveEncrypted(file, "Träume 🌙");
  EXPECT_EQ(EncryptedSerializer(key).LoadEncrypted(file), "Träume 🌙");
  // The text has 12 bytes in UTF-8 and is padded to one block of 16. The 41 bytes saved before
  // would take 48, so nothing of them is left.
  EXPECT_EQ(std::filesystem::file_size(file), 16u);
  EXPECT_EQ(std::filesystem::status(key).permissions(), std::filesystem::perms(0600));
}

TEST_F(EncryptedSerializerTests, ReadsAes128CbcWithPadding) {
  // openssl enc -aes-128-cbc -K 303132…66 -iv 666564…30
  engine::replaceFile(key, "0123456789abcdeffedcba9876543210");
  engine::replaceFile(file, "\x42\xcf\xdf\x3a\xe7\x09\xf7\xc6\xca\x6f\xdf\x5f\x04\xa2\xcc\x6b");
  EXPECT_EQ(EncryptedSerializer(key).LoadEncrypted(file), "{\"coins\":5}");
  // The key file holds the key in its first 16 characters and the initialization vector in the
  // other 16.
  EXPECT_EQ(EncryptedSerializer("0123456789abcdef", "fedcba9876543210").LoadEncrypted(file), "{\"coins\":5}");
  // Other programs may write in front that it is UTF-8.
  EncryptedSerializer(key).SaveEncrypted(file, "\xEF\xBB\xBF{}");
  EXPECT_EQ(EncryptedSerializer(key).LoadEncrypted(file), "{}");
}

TEST_F(EncryptedSerializerTests, ThrowsForWhatItCannotRead) {
  EncryptedSerializer(key).SaveEncrypted(file, "text");
  EXPECT_THROW(EncryptedSerializer(key).LoadEncrypted(folder.path / "missing"), std::runtime_error);
  // 7 bytes are no whole number of 16-byte blocks.
  engine::replaceFile(file, "damaged");
  EXPECT_THROW(EncryptedSerializer(key).LoadEncrypted(file), std::runtime_error);
  engine::replaceFile(key, "short");
  EXPECT_THROW(EncryptedSerializer{key}, std::runtime_error);
  // 17 and 15 characters still add up to 32, so each length has to be checked by itself.
  EXPECT_THROW(EncryptedSerializer("0123456789abcdef0", "123456789abcdef"), std::invalid_argument);
}

}  // namespace
}  // namespace mirrowen
