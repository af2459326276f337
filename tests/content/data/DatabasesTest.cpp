/*
 * Checks that content records survive being written to bytes and read back. The first test
 * collects the record classes from the databases and the schedule data and tries each one blank,
 * after making sure that no two of its fields use the same slot. The others fill a database table
 * and a reward with items of different classes and expect the copy to have the same classes, order
 * and values.
 */
#include <gtest/gtest.h>

#include <set>

#include "content/data/CmsInstance.h"
#include "content/data/liveops/ScheduleDeliveryData.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/story/ProgressionResponders.h"
#include "content/framework/Fields.h"
#include "content/framework/RecordCatalogue.h"

namespace mirrowen {

// Every class that the databases and the delivered schedules can hold, bases and parts included.
TEST(Databases, EveryRecordClassReadsWhatItWrites) {
  RecordCatalogue catalogue;
  catalogue.add(ScheduleDeliveryData::Record);
  const CmsInstance content;
  for (const Ref<VeskDatabase>& database : content.GetDatabaseList()) {
    catalogue.add(database->recordType());
  }
  for (const auto& [name, type] : catalogue.types()) {
    // Slots need to be unique only within one class, so the set starts empty for each.
    std::set<int> slots;
    for (const Field& field : type->fields) {
      EXPECT_TRUE(slots.insert(field.slot).second) << name << "." << field.name << " shares its slot";
      // A field that can hold records of several related classes uses a second slot for which
      // class each one is. That slot must not meet any other either; for the remaining fields the
      // check below stops before it looks at typesSlot.
      const bool holdsFamily = field.family && field.type->kind == FieldKind::Record;
      EXPECT_TRUE(!holdsFamily || slots.insert(field.typesSlot).second) << name << "." << field.name;
    }
    // A class that can't be created by itself has its slots checked, but there is nothing to write
    // or read.
    if (!type->create) continue;
    // One blank record writes and another reads, so nothing can be left over from the writer.
    EXPECT_NO_THROW(type->create()->FromBuffer(type->create()->ToBuffer())) << name;
  }
}

TEST(Databases, KeepRowsOfEveryKindInOrder) {
  ContentDatabase content("content");
  auto unlock = make<AreaUnlockResponderDefinition>();
  unlock->m_Id = "gate";
  auto camera = make<CameraPositionResponderDefinition>();
  camera->m_Id = "view";
  camera->m_zoom = 2;
  content.m_storyRespondersData->Add(unlock);
  content.m_storyRespondersData->Add(camera);

  ContentDatabase copy("content");
  copy.FromBuffer(content.ToBuffer());
  // Both tables hold responders, so this makes sure that the rows didn't end up in the wrong one.
  EXPECT_EQ(copy.m_levelRespondersData->Count(), 0u);
  ASSERT_EQ(copy.m_storyRespondersData->Count(), 2u);
  EXPECT_TRUE(dynamic_cast<AreaUnlockResponderDefinition*>(copy.m_storyRespondersData->GetById("gate")));
  auto* view = dynamic_cast<CameraPositionResponderDefinition*>(copy.m_storyRespondersData->GetById("view"));
  ASSERT_TRUE(view);
  // The zoom belongs to the camera's class, so it comes back only if the row was read as that
  // class and not as a common base.
  EXPECT_EQ(view->m_zoom, 2);
}

// These two once shared an id, so that stored progress came back as storage that others pay for.
TEST(Rewards, ComeBackAsTheirOwnKind) {
  RewardDefinition bundle;
  // The empty entry has to keep its place: were it dropped, the coins would move from index 3 to 2
  // and the count would be 3.
  bundle.m_rewardItems = {make<RewardItemCashDashProgress>(),
                          make<RewardItemSeasonExtraStorage>(),
                          nullptr,
                          make<RewardItemCoin>()};
  bundle.m_rewardItems[3]->m_rewardAmount = 250;
  RewardDefinition copy;
  copy.FromBuffer(bundle.ToBuffer());
  ASSERT_EQ(copy.m_rewardItems.size(), 4u);
  EXPECT_TRUE(dynamic_cast<RewardItemCashDashProgress*>(copy.m_rewardItems[0].get()));
  EXPECT_TRUE(dynamic_cast<RewardItemSeasonExtraStorage*>(copy.m_rewardItems[1].get()));
  EXPECT_EQ(copy.m_rewardItems[2], nullptr);
  // Searches by class, and has to cope with the empty entry in the list.
  ASSERT_TRUE(copy.GetRewardItemType<RewardItemCoin>());
  EXPECT_EQ(copy.GetRewardItemType<RewardItemCoin>()->m_rewardAmount, 250);
  EXPECT_EQ(copy.GetRewardItemType<RewardItemCoin>()->GetShortDescriptiveString(), "Coins: 250");
}

}  // namespace mirrowen
