/*
 * Runs the content service on database files in a temporary folder and checks which content is in
 * use afterwards. The loading tests write serialized databases under their ids, let the service
 * load them through a provider bound to that folder, and read one gift link's limit back through
 * CMS. The service is shared by the whole process, so each of these tests initializes it and the
 * fixture disposes it. Two of them also need the bsdiff program, which they start through the
 * shell.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "content/CMSService.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/SocialDatabase.h"
#include "engine/Files.h"
#include "support/ConsoleRecorder.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

// Content files in a folder of the test, under the names that the built-in ones have.
class FolderProvider final : public ICMSLoaderFileProvider {
 public:
  explicit FolderProvider(std::filesystem::path folder) : m_folder(std::move(folder)) {}

  // The third argument is ignored here, so calls that differ only in it get the same file.
  std::optional<File> GetDatabaseFile(const std::string& databaseId,
                                      const std::string& context,
                                      const std::string&) const override {
    // Without a context the name is the bare id, "social"; with the context "ab" it is
    // "social.ab", where the tests put their patches.
    const std::filesystem::path path = m_folder / (context.empty() ? databaseId : databaseId + "." + context);
    // A database without a file is no failure: most tests write only "social" and still expect the
    // load to succeed.
    if (!std::filesystem::exists(path)) return std::nullopt;
    return File{path};
  }

 private:
  std::filesystem::path m_folder;
};

class CMSServiceTest : public testing::Test {
 protected:
  // Runs after a failed assertion too, so the next test finds no content left over. The folder and
  // the provider are members and outlive this call.
  ~CMSServiceTest() override { CMSService::Dispose(); }

  // A social database with one gift link of this limit.
  static std::vector<uint8_t> socialFile(int32_t limit) {
    SocialDatabase database("social");
    Ref<GiftLinkDefinition> link = make<GiftLinkDefinition>();
    // The guid is the same on every call, so files with the limits 3 and 5 hold one row in two
    // states, not two rows.
    link->m_Guid.bytes[0] = 1;
    link->m_Id = "welcome";
    link->m_activationLimit = limit;
    database.m_giftLinks->Add(link);
    return database.ToBuffer();
  }

  void write(const char* name, std::span<const uint8_t> bytes) {
    replaceFile(m_folder.path / name, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
  }

  // Looks the row up anew each time, so it shows what is in use now. The content must hold a
  // "welcome" row.
  static int32_t limit() { return CMS::social()->m_giftLinks->GetById("welcome")->m_activationLimit; }

  TemporaryFolder m_folder;
  // Built from the folder's path, so it has to be declared after the folder.
  FolderProvider m_provider{m_folder.path};
};

TEST_F(CMSServiceTest, APatchChangesARowAndAReloadReachesTheNewDatabases) {
  write("social", socialFile(3));
  write("new", socialFile(5));
  const std::string folder = m_folder.path.string();
  ASSERT_EQ(std::system(("bsdiff " + folder + "/social " + folder + "/new " + folder + "/social.ab").c_str()),
            0);

  CMSService* service = &CMSService::Initialize();
  // The patch already lies in the folder, but without a mapping it isn't applied: the limit is 3,
  // not 5.
  ASSERT_TRUE(service->Load(m_provider));
  EXPECT_EQ(limit(), 3);
  // A weak reference, since a strong one would itself keep the old row alive and spoil the check
  // below.
  const Weak<VeskTableItem> old(CMS::social()->m_giftLinks->GetById("welcome"));
  CMSService::Dispose();
  EXPECT_FALSE(old) << "nothing holds the old content";
  EXPECT_EQ(CMS::social(), nullptr);

  service = &CMSService::Initialize();
  // The new service has a new loader, so the mapping must be added again, and before the load that
  // is to use it.
  service->loader().AddDatabasePatchMapping("social", "ab", "b");
  ASSERT_TRUE(service->Load(m_provider));
  EXPECT_EQ(limit(), 5);
}

TEST_F(CMSServiceTest, WhatIsDamagedLeavesTheGoodContentInUse) {
  std::vector<uint8_t> good = socialFile(3);
  write("social", good);
  CMSService& service = CMSService::Initialize();
  ASSERT_TRUE(service.Load(m_provider));

  // One refused load: it returns false, reports exactly one error and leaves the limit at 3. The
  // recorder is new in each call, so errors of earlier calls don't count.
  const auto refused = [&] {
    ConsoleRecorder console;
    EXPECT_FALSE(service.Load(m_provider));
    EXPECT_EQ(console.errors.size(), 1u);
    EXPECT_EQ(limit(), 3);
  };
  // Whole, but the game can't do without what it lacks.
  write("currency", CurrencyDatabase("currency").ToBuffer());
  refused();
  // Taken away so that the next refusal can only come from the halved social file.
  std::filesystem::remove(m_folder.path / "currency");
  write("social", std::span(good).first(good.size() / 2));
  refused();

  // A patch for another version.
  write("other", socialFile(1 << 20));
  write("new", std::vector<uint8_t>(good.size(), 7));
  const std::string folder = m_folder.path.string();
  ASSERT_EQ(std::system(("bsdiff " + folder + "/other " + folder + "/new " + folder + "/social.ab").c_str()),
            0);
  // The whole file is put back first, so that only the patch, made from "other", can be the reason
  // for the refusal.
  write("social", good);
  service.loader().AddDatabasePatchMapping("social", "ab", "b");
  refused();
  write("social.ab", std::span(good).first(40));
  refused();
}

// What only shows beside the rest of the content must not have replaced the good rows by then.
TEST_F(CMSServiceTest, ARowWithTheGuidOfAnotherDatabaseIsRefusedInTime) {
  write("social", socialFile(3));
  CMSService& service = CMSService::Initialize();
  ASSERT_TRUE(service.Load(m_provider));

  SocialDatabase other("social");
  // The first row is sound, the second bears the guid of the settings database. Neither is called
  // "welcome", so the limit could no longer be read if they had replaced the good rows.
  for (const Guid& guid : {Guid::unique(), CMS::settings()->guid()}) {
    Ref<GiftLinkDefinition> link = make<GiftLinkDefinition>();
    link->m_Guid = guid;
    link->m_Id = guid.toString();
    other.m_giftLinks->Add(link);
  }
  write("social", other.ToBuffer());
  ConsoleRecorder console;
  EXPECT_FALSE(service.Load(m_provider));
  EXPECT_EQ(limit(), 3);
}

// Contexts and variants come from outside and must not lead out of the folder.
TEST_F(CMSServiceTest, OnlyPlainNamesBecomeFiles) {
  EXPECT_EQ(DefaultCMSFileProvider().GetDatabaseFile("localisation", "", "ja")->path.filename(),
            "localisation.ja");
  EXPECT_FALSE(DefaultCMSFileProvider().GetDatabaseFile("settings", "../../etc", "passwd"));
}

}  // namespace
}  // namespace mirrowen
