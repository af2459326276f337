/*
 * Checks component fields that name a content row or carry a record of their own. A template in
 * JSON is instantiated into a world, and the fields of the resulting sign are read while content
 * comes and goes around it. References look for their row when they are asked, so one sign can be
 * used with no content, with one content and with the next.
 */
#include <gtest/gtest.h>

#include "content/ContentFields.h"
#include "content/data/shared/SocialDatabase.h"
#include "engine/World.h"
#include "engine/assets/Template.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {

class GiftSign : public Component {
 public:
  static const ComponentType Type;
  CmsItemReference<GiftLinkDefinition> m_gift;
  VeskBehaviour<GiftLinkDefinition> m_own;
  std::vector<VeskBehaviour<GiftLinkDefinition>> m_more;
};

// Templates set these fields by their names without "m_", such as "gift", while the fields inside
// a record keep the prefix.
COMPONENT_TYPE(GiftSign, Component, (m_gift, m_own, m_more))

namespace {

TEST(ContentFields, ComponentsNameRowsAndCarryRecords) {
  const auto world = make<World>();
  const Template source(
      R"({"GiftSign": {"gift": "social/giftLinks/welcome", "own": {"m_activationLimit": 4}}})", "");
  const GiftSign& sign = *source.instantiate(world->root()).find<GiftSign>();
  EXPECT_EQ(sign.m_gift.value(), nullptr);
  EXPECT_EQ(sign.m_own.VeskItem().m_activationLimit, 4);

  CMSService::Initialize();
  auto gift = make<GiftLinkDefinition>();
  gift->m_Id = "welcome";
  // Made from the same path as the template's text; this is how the reference finds the row.
  gift->m_Guid = guidOfPath("social/giftLinks/welcome");
  CMS::social()->m_giftLinks->Add(gift);
  EXPECT_EQ(sign.m_gift.value(), gift.get());
  CMS::social()->m_giftLinks->Remove(*gift);
  gift.reset();
  EXPECT_EQ(sign.m_gift.value(), nullptr);
  CMSService::Dispose();
}

TEST(ContentFields, RecordsOfComponentsOutliveAReloadOfTheContent) {
  const auto world = make<World>();
  const Guid guid = guidOfPath("social/giftLinks/welcome");
  const Template source(
      R"({"GiftSign": {"more": [{}, {"m_baseDefinition": {"m_Guid": ")" + guid.toString() + R"("}}]}})", "");
  const GiftSign& sign = *source.instantiate(world->root()).find<GiftSign>();
  ASSERT_EQ(sign.m_more.size(), 2u);
  // The second round adds a different row object with the same guid, and the unchanged sign must
  // find that one.
  for (int load = 0; load < 2; ++load) {
    CMSService::Initialize();
    auto gift = make<GiftLinkDefinition>();
    gift->m_Id = "welcome";
    gift->m_Guid = guid;
    CMS::social()->m_giftLinks->Add(gift);
    EXPECT_EQ(sign.m_more[1].VeskItem().m_baseDefinition.value(), gift.get());
    // Let go before the content is disposed, so that the test doesn't keep the row alive itself.
    gift.reset();
    CMSService::Dispose();
    EXPECT_EQ(sign.m_more[1].VeskItem().m_baseDefinition.value(), nullptr);
  }
}

TEST(ContentFields, AWrongRecordIsToldAndLeftOut) {
  const auto world = make<World>();
  ConsoleRecorder console;
  const Template source(R"({"GiftSign": {"own": {"m_shareLink": "x", "m_activationLimit": "many"}}})", "");
  // The link "x" is valid, but the limit "many" isn't a number, and that one field makes the whole
  // record fall back to its defaults.
  EXPECT_EQ(source.instantiate(world->root()).find<GiftSign>()->m_own.VeskItem().m_shareLink, "");
  EXPECT_FALSE(console.errors.empty());
}

}  // namespace
}  // namespace mirrowen
