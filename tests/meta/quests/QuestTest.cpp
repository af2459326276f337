/*
 * Checks quests against the real content and then one by one. The first test walks through all
 * definitions for a readable text, rewards and trackers that count on the board. The others build
 * a Quest on a record and show that the record decides: its rewards win over others, its
 * multiplier scales the target, and progress and claim can be read back from it. Progress is made
 * by real merges on the board, through merge().
 */
#include "content/data/collection/PackDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/data/quests/QuestDatabase.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "meta/quests/Quest.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

class QuestTest : public BoardGame {
 protected:
  // Drops one item on its twin, which a merging quest counts as one step. The board is emptied
  // afterwards, so that the same two cells are free for the next call.
  void merge(const std::string& id) {
    GameEntity& dragged = put(id, {0, 0});
    put(id, {3, 3});
    frame();
    drop(dragged, {3, 3});
    frame(3);
    contexts->DestroyAllEntities();
    frame();
  }
};

TEST_F(QuestTest, EveryQuestOfTheContentSaysWhatItWantsAndPays) {
  int count = 0;
  const auto check = [&count](const QuestDefinition& definition) {
    const auto quest = make<Quest>(definition, make<QuestDto>(), CurrencyId::Coins);
    const std::string text = quest->GetDescription();
    // A brace left in the text means that a placeholder was not filled in.
    EXPECT_TRUE(!text.empty() && text.find('{') == std::string::npos) << definition.id() << ": " << text;
    EXPECT_FALSE(quest->GetRewards().empty()) << definition.id();
    for (const auto& tracker : definition.m_trackers) {
      const auto* served = dynamic_cast<const CustomerTrackerDefinition*>(tracker.get());
      const auto* merged = dynamic_cast<const MergeAnyItemTrackerDefinition*>(tracker.get());
      // A tracker of another kind passes, as both casts then give null.
      EXPECT_TRUE((!served || served->m_boardLogic) && (!merged || merged->m_boardLogic))
          << definition.id() << " counts at the market alone, and doesn't say so";
    }
    ++count;
  };
  for (const QuestDefinition& quest : *CMS::quests()->m_questDefinitions) check(quest);
  for (const QuestDefinition& quest : *CMS::quests()->m_dailyQuestDefinintions) check(quest);
  // With empty lists the loops above would check nothing and still pass.
  EXPECT_GT(count, 0);
}

TEST_F(QuestTest, ModifiersChangeWhatWasntDrawn) {
  const QuestDefinition& definition = *CMS::quests()->m_dailyQuestDefinintions->begin();
  const Rewards gems = {CreateCurrencyReward(CurrencyId::Gems, 7)};
  const auto record = make<DailyQuestDto>();
  const auto quest = make<Quest>(definition, record, CurrencyId::Coins, RewardSource::SeasonPass);
  const Rewards raw = quest->GetRewards();
  // The overwrite changes what GetRewards() returns, while the raw rewards keep their number.
  quest->SetOverwriteRewards(gems);
  EXPECT_EQ(quest->GetRewards(), gems);
  EXPECT_EQ(quest->GetRawRewards().size(), raw.size());
  // Rewards in the record win even over the overwrite. The quest shares this record, so it sees
  // the change without being told.
  record->m_rewards = {CreateCurrencyReward(CurrencyId::Coins, 50)};
  EXPECT_EQ(quest->GetRewards()[0], record->m_rewards[0]);
}

TEST_F(QuestTest, ItsRecordIsAllThatItRemembers) {
  const QuestDefinition* merging = nullptr;
  // There is no break, so the last quest whose first tracker counts merges is taken.
  for (const QuestDefinition& quest : *CMS::quests()->m_dailyQuestDefinintions) {
    if (dynamic_cast<MergeAnyItemTrackerDefinition*>(quest.m_trackers[0].get())) merging = &quest;
  }
  ASSERT_TRUE(merging);
  const auto record = make<DailyQuestDto>();
  // Doubles the target: a quest for 10 merges would now want 20.
  record->m_targetMultiplier = 2;
  record->m_rewards = (*CMS::quests()->m_dailyQuestDefinintions->begin()).m_rewards->m_rewardItems;
  auto quest = make<Quest>(*merging, record, CurrencyId::Coins);
  EXPECT_EQ(quest->target(), merging->m_targetAmount * 2);
  quest->Activate();
  merge("seedling");
  EXPECT_EQ(quest->progress(), 1);

  player->dailyQuest.edit().m_quests = {record};
  // Goes through bytes and a reset player, so that nothing of the first quest object can help the
  // second. Load() then gets only the record and the currency, and has to find the definition by
  // itself.
  const std::vector<uint8_t> file = VeskDataVersion::Wrap(player->SaveToDto())->ToBuffer();
  player->Reset();
  player->LoadFromDto(*VeskDataVersion::Unwrap(file, PlayerModelDto::Record));
  const Ref<DailyQuestDto> saved = player->dailyQuest.saved().m_quests[0];
  quest = Quest::Load(saved, CurrencyId::Coins);
  EXPECT_EQ(quest->progress(), 1);
  const Rewards promised = quest->GetRewards();
  // The cast throws if the second reward came back as another kind; the check itself asks whether
  // its pack is still found after loading.
  EXPECT_TRUE(dynamic_cast<const RewardItemCollectionPack&>(*promised[1]).m_pack.value());
  // The loop below merges until the quest leaves the active state, and gives up after 999 updates.
  int updates = 0, completed = 0;
  quest->onUpdated.add(*this->clock, [&](Quest&) { ++updates; });
  quest->onComplete.add(*this->clock, [&](Quest&) { ++completed; });
  quest->Activate();
  while (quest->state() == QuestState::Active && updates < 999) merge("seedling");
  // One merge too many: progress has to stay at the target, and completion must not be told again.
  merge("seedling");
  EXPECT_EQ(quest->progress(), quest->target());
  EXPECT_EQ(completed, 1);
  quest->SetClaimed();
  EXPECT_EQ(Quest::Load(saved, CurrencyId::Coins)->state(), QuestState::Claimed);
}

}  // namespace
}  // namespace mirrowen
