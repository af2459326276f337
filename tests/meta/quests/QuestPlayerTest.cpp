/*
 * Plays daily quests through many runs of the game, with random choices from a fixed seed, until
 * sixty days of game time are saved. A Session starts from what the Diary holds and works on its
 * own copy. Only save() writes that copy back, so whatever was played after the last save is lost
 * with the Session, as if the game had been killed. Events of granted rewards are counted along
 * the way, and check() compares the live quests with the saved model after each round of moves and
 * after each absence.
 */
#include <map>

#include "content/data/quests/QuestContent.h"
#include "economy/RewardEvents.h"
#include "meta/collection/CollectionManager.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/Quest.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "shell/Conditions.h"
#include "support/BoardPlayer.h"
#include "support/ConsoleRecorder.h"
#include "support/QuickBoard.h"

namespace mirrowen {
namespace {

// What outlives a run of the game: the save, and what was paid until then, by the grants' names.
struct Diary {
  std::vector<uint8_t> save;
  DateTime now;
  std::map<std::string, int> paid, reasons;
};

// One run of the game, from its start to the moment at which it is killed.
class Session final : public QuickBoard {
 public:
  Session(Diary& diary, uint64_t seed) : m_diary(diary), m_today(diary), m_random(seed) {
    addConditionsOfAllRooms();
    Injection::Map<IPlayerModel>(player);
    if (!diary.save.empty()) {
      clock->utc = diary.now;
      player->LoadFromDto(*VeskDataVersion::Unwrap(diary.save, PlayerModelDto::Record));
    }
    services->serverTime = clock->utc;
    // Subscribed before SetUp() and Activate(), so that grants made while the managers start are
    // counted too.
    shellBus->Add<GameEvents::RewardsClaimed>(*clock, [this](const GameEvents::RewardsClaimed& grant) {
      if (grant.context != RewardContext::DailyQuest()) return;
      ++m_today.reasons[grant.reason.value];
      if (grant.rewardId.size() <= 2) return;  // a gift of the streak; there may be others
      // A second grant of one id fails the test, even runs later, as the counts travel with the
      // save. A grant made after the last save is forgotten with it and may come again.
      EXPECT_EQ(++m_today.paid[grant.rewardId], 1) << grant.rewardId;
    });
    SetUp();
    quests->Activate();
  }

  // Moves are played in rounds of 50 and the last round is not cut short: 120 moves make three
  // rounds, at 120, 70 and 20 left.
  void playDay(int moves) {
    BoardPlayer board(*this, m_random.next());
    const bool isLongDay = m_random.unit() < 0.8f;
    for (; moves > 0; moves -= 50) {
      board.play(50);
      // Most days he goes on when nobody watches.
      if (isLongDay) quests->quests()[size_t(m_random.between(0, 4))]->AddProgress(300);
      // Loops over a copy of the list, so a claim that changes the manager's own list can't upset
      // the iteration.
      for (const Ref<Quest>& quest : std::vector(quests->quests())) {
        if (m_random.unit() < 0.5f) quests->Claim(*quest, world->root());
      }
      if (m_random.unit() < 0.5f) quests->ClaimNextMilestone(world->root());
      if (m_random.unit() < 0.5f) save();
      check();
    }
  }
  void leaveFor(int days) {
    const int32_t before = quests->GetDaySet();
    pass(TimeSpan::fromDays(days));
    frame(60);
    EXPECT_EQ(quests->GetDaySet(), before + days);
    check();
  }

  DateTime now() const { return clock->utc; }

  DailyQuestManager* quests = nullptr;

 private:
  void TestBody() override {}
  void makeManagers() override {
    QuickBoard::makeManagers();
    FeatureModel::GetFeature(GameFeature::Meta_DailyQuests)->SetActive(true);
    FeatureModel::GetFeature(GameFeature::CollectionFeature)->SetActive(true);
    add<CollectionManager>();
    addCollectionRewards(*rewards);
    quests = add<DailyQuestManager>();
  }
  void save() {
    // Save, time and counts must reach the diary together. Counts newer than the save would make a
    // reward that is rightly granted again after loading look paid twice.
    m_today.save = VeskDataVersion::Wrap(player->SaveToDto())->ToBuffer();
    m_today.now = clock->utc;
    m_diary = m_today;
  }
  void check() {
    const DailyQuestModelDto& saved = player->dailyQuest.saved();
    ASSERT_EQ(saved.m_quests.size(), 4u);
    for (size_t i = 0; i < 4; ++i) {
      const Quest& quest = *quests->quests()[i];
      EXPECT_EQ(quest.record<DailyQuestDto>(), saved.m_quests[i]);
      EXPECT_EQ(saved.m_quests[i]->m_daySet, quests->GetDaySet());
      EXPECT_GT(quest.target(), 0);
    }
    // The streak may be at most one day ahead of the distinct ids paid: with three ids it may show
    // four days.
    EXPECT_LE(quests->streak().GetDays(quests->GetDaySet()), int(m_today.paid.size()) + 1);
  }

  Diary &m_diary, m_today;
  Random m_random;
};

TEST(QuestPlayerTest, LivesThroughSixtyDays) {
  const ConsoleRecorder console;
  Diary diary;
  Random random(60);
  DateTime first, last;
  int runs = 0;
  while ((last - first).totalDays() < 60 && !testing::Test::HasFailure()) {
    Session run(diary, random.next());
    if (++runs == 1) first = run.now();
    for (int days = random.between(1, 6); days > 0; --days) {
      run.playDay(random.between(50, 150));
      run.leaveFor(random.unit() < 0.9f ? 1 : random.between(2, 6));
    }
    // Taken from the diary and not from the run, because the next Session goes on from the last
    // save. A run that saved nothing brings the end no nearer.
    last = diary.now;
  }
  // These floors make sure that the random play really claimed rewards of each kind; without them
  // a run in which nothing was paid would pass.
  EXPECT_GT(diary.reasons["Quest"], 60);
  EXPECT_GT(diary.reasons["Streak"], 5) << "days that count";
  EXPECT_GT(diary.reasons["DayCompletion"], 2);
  EXPECT_EQ(console.errors, std::vector<std::string>());
}

}  // namespace
}  // namespace mirrowen
