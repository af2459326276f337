/*
 * Plays a community event whose light rises with time and whose milestones pay prizes, and checks
 * that each prize comes once, whatever the player saw, missed or interrupted. The fixture delivers
 * a week-long event and enters it one hour after its start; the tests then move the clock, restart
 * the game and compare balances. Prizes come from three sides, the shared light, the player's own
 * goals and a letter, and the gem sums in the tests are made up of these. Flights of prizes are
 * tied to the popups that show them, so some tests hold or drop such a popup on purpose.
 */
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpPhaseAssetSets.h"
#include "content/data/rewards/GoodCauseRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "save/records/economy/LiveOpFeatureSaveRecords.h"
#include "services/ICommunityGoalService.h"
#include "support/EventGame.h"
#include "support/SilentBoard.h"

namespace mirrowen {
namespace {

// Lantern Night, for a week. The backend knows nothing of it: the light rises as the content says.
class CommunityGoalTest : public EventGame {
 protected:
  CommunityGoalTest() { deliver("night", "lanternNight", begin, begin + TimeSpan::fromDays(7)); }

  void SetUp() override {
    EventGame::SetUp();
    goTo(begin + TimeSpan::fromHours(1));
    ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  }
  CommunityGoalLiveOpFeature& together() {
    // Looked up on each call and not kept, so that the tests can go on using it after restartGame.
    return *event()->TryGetFeatureProcessor<CommunityGoalLiveOpFeature>();
  }
  ActionToolkitLiveOpFeature& deeds() {
    return *event()->TryGetFeatureProcessor<ActionToolkitLiveOpFeature>();
  }
  // Marks the survey as filled in by loading that state into the feature, without a popup. It
  // claims nothing yet.
  void writeLetter() {
    SurveyLiveOpFeatureDto written;
    written.m_hasCompletedSurvey = true;
    event()->TryGetFeatureProcessor<SurveyLiveOpFeature>()->FromDto(written);
  }

  const DateTime begin{2026, 1, 5};
};

TEST_F(CommunityGoalTest, MilestonesReachedMeanwhileArePaidAtOnce) {
  EXPECT_FALSE(together().GetLastReached());
  const float energy = balance(CurrencyId::Energy), gems = balance(CurrencyId::Gems);
  pass(TimeSpan::fromDays(3.5));  // half of the light: two floors and a part of the third
  restartGame();
  play();
  ASSERT_TRUE(together().GetLastReached());
  EXPECT_EQ(together().GetLastReached()->goalIndex(), 2);
  EXPECT_EQ(balance(CurrencyId::Energy), energy + 20);
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 2);
  const int64_t light = together().GetTotalCommunityCollectionAmount();

  // Clock and server time go back together, to half a day after the begin. An amount worked out
  // from the time alone would now be smaller than the one already shown.
  clock->advance(TimeSpan::fromDays(-3));
  services->serverTime = clock->utc;
  restartGame();
  play();
  EXPECT_EQ(together().GetTotalCommunityCollectionAmount(), light) << "no light goes out again";
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 2);
}

// The game plays what is left of flights between two popups, too.
TEST_F(CommunityGoalTest, TheGiftWaitsUntilItsLetterIsRead) {
  pass(TimeSpan::fromDays(2));
  restartGame();
  goToMarket();
  play();
  letPrizesFly();
  quiet->flags = MetaIdleFlags::Idle;
  Injection::Need<MetaPriorityManager>().Update();
  // Holding this reference stands for the popup being on its way. The flight waits as long as it
  // is held, which is why the reset below sets it free.
  Ref<AbstractQueueItem> popups = together().TakePendingAction();
  ASSERT_EQ(flights->QueuedSequences().size(), 1u);
  EXPECT_TRUE(flights->QueuedSequences()[0]->isWaiting());
  popups.reset();
  EXPECT_FALSE(flights->QueuedSequences()[0]->isWaiting()) << "nothing shows it any more";

  popups = together().TakePendingAction();
  ASSERT_EQ(flights->QueuedSequences().size(), 2u) << "it is shown again, and flies then";
  EXPECT_TRUE(flights->QueuedSequences()[1]->isWaiting());
  restartGame();
  EXPECT_TRUE(together().TakePendingAction()) << "also after a restart";
}

// Popups of milestones may come up in the phases that hand out what was missed, and count as theirs.
TEST_F(CommunityGoalTest, WhatWasMissedIsGivenWhateverWasSeen) {
  goals().AddProgress(300 + 700 + 1200);
  // The popup of the phase that hands out the missed prizes is marked as seen beforehand. The
  // prizes must not depend on it.
  for (const Ref<AbstractLiveOpPhase>& phase : event()->phases()) {
    if (phase->phaseId() == LiveOpPhaseId::CollectRewards) phase->SetStartPopupSeen();
  }
  writeLetter();
  const float gems = balance(CurrencyId::Gems);
  goTo(begin + TimeSpan::fromDays(7));
  play(20);
  // The light brings 2, 3 and 5 gems, the player's own part 4 and the letter 3, so 17 in all.
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 2 + 3 + 5 + 4 + 3)
      << "for the light, for the player's own part, and for the letter";
}

TEST_F(CommunityGoalTest, WhatWasMissedIsGivenAtOnceToWhoAsksForIt) {
  goToMarket();
  goals().AddProgress(300 + 700 + 1200);
  const float gems = balance(CurrencyId::Gems);
  goTo(begin + TimeSpan::fromDays(7));
  ASSERT_EQ(phase(), LiveOpPhaseId::CollectRewards);
  EXPECT_EQ(balance(CurrencyId::Gems), gems) << "nobody is disturbed at the market";
  // Asking for the popup is what pays here: the balance was still the same on the line before.
  event()->GetCurrentPhase()->ShowPhasePopup();
  play();
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 4) << "for the player's own part";
}

TEST_F(CommunityGoalTest, WhatWasMissedFliesOnceItHasBeenShown) {
  goToMarket();
  goals().AddProgress(300 + 700 + 1200);
  goTo(begin + TimeSpan::fromDays(7));
  ASSERT_EQ(phase(), LiveOpPhaseId::CollectRewards);
  letPrizesFly();
  event()->GetCurrentPhase()->ShowPhasePopup();
  liveOps->EvaluateEvents(*event());
  ASSERT_EQ(flights->QueuedSequences().size(), 1u);
  EXPECT_TRUE(flights->QueuedSequences()[0]->isWaiting());
  // Cancelling the phase's actions drops what would have shown the prize, and the flight may no
  // longer wait for it.
  event()->GetCurrentPhase()->actionControl.Cancel();
  EXPECT_FALSE(flights->QueuedSequences()[0]->isWaiting()) << "nothing shows it any more";
}

// The last that others have given may still be on its way.
TEST_F(CommunityGoalTest, ItEndsOnceAllIsCounted) {
  struct Backend : FakeServices, ICommunityGoalService {
    using Answer = Request<Ref<ICommunityGoalProgress>>;
    Answer GetCommunityGoalProgress(const std::string& event, int32_t iteration) override {
      const auto answer = make<ServiceRequest<Ref<ICommunityGoalProgress>>>();
      // Answers at once with fresh progress, so that the phase below can be held up by nothing but
      // isFinal.
      answer->RaiseSuccess(make<ICommunityGoalProgress>(event, iteration));
      return answer;
    }
    Answer SendScore(const std::string& event, int32_t iteration, int32_t) override {
      return GetCommunityGoalProgress(event, iteration);
    }
    bool IsScoreFinal(const std::string&, int32_t) const override { return isFinal; }
    void* findService(const std::type_info& interface) const override {
      // Cast to the interface before it turns into a void pointer. With two bases the interface
      // need not lie at the object's own address, and whoever casts the result back would get a
      // wrong pointer.
      auto* self = static_cast<ICommunityGoalService*>(const_cast<Backend*>(this));
      return interface == typeid(ICommunityGoalService) ? self : FakeServices::findService(interface);
    }
    bool isFinal = false;
  };
  const auto backend = make<Backend>();
  Injection::Unmap<IServiceManager>();
  Injection::Map<IServiceManager>(backend);
  // 0.1 days are 2.4 hours past the end of the week, and the server's time has to follow the
  // clock.
  clock->utc = begin + TimeSpan::fromDays(7.1);
  backend->serverTime = clock->utc;
  play();
  EXPECT_EQ(phase(), LiveOpPhaseId::CommunityResultPending);
  backend->isFinal = true;
  play();
  EXPECT_NE(phase(), LiveOpPhaseId::CommunityResultPending);
}

// There are no popups here.
TEST_F(CommunityGoalTest, APrizeComesWhateverBecomesOfItsLetter) {
  Injection::Map<IGridHandler, SilentBoard>();
  goals().AddProgress(300 + 700 + 1200);
  // One round for each of the three goals. The step of the loop plays on after a claim, so that it
  // can finish before the next one.
  for (int i = 0; i < 3; ++i, play()) CollectGoalReward(*event());
  EXPECT_TRUE(goals().Goals()[2]->HasRewardBeenCollected());
}

TEST_F(CommunityGoalTest, DeedsComeWithTheMilestonesAndStayRead) {
  ASSERT_EQ(deeds().GetActions().size(), 5u);
  EXPECT_TRUE(deeds().GetActions()[0].isLocked);
  EXPECT_TRUE(deeds().AllRewardsRead()) << "there is none yet";
  pass(TimeSpan::fromDays(2));
  restartGame();
  play();
  EXPECT_FALSE(deeds().GetActions()[0].isLocked);
  EXPECT_FALSE(deeds().GetActions()[0].hasSeen);
  EXPECT_FALSE(deeds().AllRewardsRead());
  // Acknowledging marks the open deeds as seen but not as read, and leaves the locked ones alone.
  // Both marks have to outlast a restart, which is checked for one after the other.
  deeds().AcknowledgeActions();
  play();
  restartGame();
  EXPECT_TRUE(deeds().GetActions()[0].hasSeen);
  EXPECT_FALSE(deeds().GetActions()[0].hasRead);
  EXPECT_FALSE(deeds().GetActions()[4].hasSeen) << "still to come";
  deeds().SetActionItemRead(0);
  play();
  restartGame();
  EXPECT_TRUE(deeds().GetActions()[0].hasRead);
}

// Their pictures stand in the event's skin.
TEST_F(CommunityGoalTest, ADeedHasAPicture) {
  for (const ActionToolkitLiveOpFeature::Action& action : deeds().GetActions())
    EXPECT_TRUE(action.item->m_rewardIcon.AssetWrapper()) << action.milestone;
}

// The first set has none for stories.
class TwoSetsOfPopupsTest : public CommunityGoalTest {
 protected:
  // Appends a second set of assets that does have a popup for stories. It is a copy, so the first
  // set stays without one, and it is added in the constructor, before SetUp starts the game with
  // this content.
  TwoSetsOfPopupsTest() {
    for (const auto& part : CMS::liveOps()->m_eventDefinitions->GetById("lanternNight")->m_dataComponents) {
      auto* assets = dynamic_cast<LiveOpExtraAssetsDataComponent*>(part.get());
      if (!assets) continue;
      const auto last = make<GoodCauseRunningPhaseAssets>(
          dynamic_cast<const GoodCauseRunningPhaseAssets&>(*assets->m_extraAssets.at(0)));
      last->m_storyUnlockedPopup = last->m_playerStoryPopup;
      assets->m_extraAssets.push_back(last);
    }
  }
};

TEST_F(TwoSetsOfPopupsTest, TheLastCounts) {
  const auto queue = make<ExecutionQueue>();
  AddStories(*event(), *goals().Goals()[2], *queue);
  // With the first set, which has no popup for stories, the queue would lack one of the two.
  EXPECT_EQ(queue->GetItems().size(), 2u) << "word of it, and the letter";
}

TEST_F(CommunityGoalTest, ALetterIsPaidForOnce) {
  auto* survey = event()->TryGetFeatureProcessor<SurveyLiveOpFeature>();
  const float gems = balance(CurrencyId::Gems);
  survey->ClaimReward();
  EXPECT_EQ(balance(CurrencyId::Gems), gems) << "nothing is written yet";
  writeLetter();
  // A claim whose reward can't be given must leave the letter claimable, so that the next one
  // still pays its 3 gems.
  failToGive(survey->definition().m_rewards->m_rewardItems, [&] { survey->ClaimReward(); });
  EXPECT_TRUE(survey->canClaim());
  survey->ClaimReward();
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 3);
  play();
  restartGame();
  // The feature is looked up again after the restart: that the letter was paid has to come from
  // the save.
  event()->TryGetFeatureProcessor<SurveyLiveOpFeature>()->ClaimReward();
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 3);
}

}  // namespace
}  // namespace mirrowen
