/*
 * Checks on an open board that a tutorial trigger is unavailable until its event happens and
 * available right after. The fixture adds the board's reward handling to the managers and maps a
 * player model for injection. The test pairs trigger definitions with actions and runs them one
 * after another on the same board, asking TutorialTriggers::IsAvailable before and after each
 * action. What one action leaves behind is the starting state of the next, so the order of the
 * pairs matters.
 */
#include "board/BoardRewards.h"
#include "board/entities/GameComponents.h"
#include "board/managers/InventoryManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/tutorials/TutorialTriggers.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

class TutorialTriggersTest : public OpenBoard {
 protected:
  TutorialTriggersTest() { Injection::Map<IPlayerModel>(player); }
  void makeManagers() override {
    OpenBoard::makeManagers();
    addBoardRewards(*rewards);
  }
  static GameEntityDefinition* item(const char* id) { return CMS::gameplay()->m_gameEntities->GetById(id); }
};

// Each moment comes with what it is about, and not before.
TEST_F(TutorialTriggersTest, LessonsComeAtTheirMoment) {
  const auto waiting = make<QueuedItemTutorialTriggerDefinition>();
  waiting->m_target.setValue(item("herb"));
  const auto waitingTwice = make<QueuedItemTutorialTriggerDefinition>();
  waitingTwice->m_target.setValue(item("herb"));
  waitingTwice->m_minCount = 2;
  const auto waitingMuch = make<QueuedItemTutorialTriggerDefinition>();
  // No target is set, so the herbs given for the two triggers before it count towards these three.
  waitingMuch->m_minCount = 3;
  const auto giveHerb = [this] {
    const auto reward = make<RewardItemGameEntity>();
    const auto herb = make<GameEntityLevelLayoutItem>();
    herb->m_entity.setValue(item("herb"));
    reward->m_items = {herb};
    rewards->ApplyReward(ApplyRewardData({reward}));
  };

  // The cooldown trigger is aimed at the definition of this very generator, so the cell must hold
  // one; the assertion stops the test before a null pointer is used.
  GameEntity* bucket = at({3, 3});
  ASSERT_TRUE(bucket && bucket->has<GeneratorComponent>());
  const auto resting = make<GeneratorCooldownTutorialTriggerDefinition>();
  resting->m_targets.emplace_back().setValue(bucket->definition());

  const auto feature = make<FeatureTutorialTriggerDefinition>();
  feature->m_feature.setValue(CMS::settings()->m_features->GetById(GameFeature::Meta_DailyQuests));
  const auto stored = make<StorageItemTriggerDefinition>();
  stored->m_itemsInStorage = 1;

  // giveHerb runs three times and its herbs add up: waitingTwice is still false with one herb
  // queued and true with the second, waitingMuch is true with the third. Put in another order, the
  // check before the action would fail.
  const struct {
    Ref<TutorialTriggerDefinition> trigger;
    std::function<void()> happen;
  } moments[] = {
      {waiting, giveHerb},
      {waitingTwice, giveHerb},
      {waitingMuch, giveHerb},
      {resting, [&] { bucket->set<ChargeTimerComponent>(); }},
      {feature, [] { FeatureModel::GetFeature(GameFeature::Meta_DailyQuests)->SetActive(true); }},
      {stored, [] { board().inventory()->StoreGameEntity(*at(seedling)); }},
  };
  for (const auto& [trigger, happen] : moments) {
    EXPECT_FALSE(TutorialTriggers::IsAvailable(*trigger)) << trigger->recordType().name;
    happen();
    EXPECT_TRUE(TutorialTriggers::IsAvailable(*trigger)) << trigger->recordType().name;
  }
}

}  // namespace
}  // namespace mirrowen
