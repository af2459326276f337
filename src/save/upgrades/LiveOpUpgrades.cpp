/*
 * Rewrites the live event part of older player saves, moving data from deprecated fields and logic
 * records to the ids, amounts and features that replace them. The steps build on each other:
 * 0.25.0 fills the goal amounts, 0.31.0 moves season pass goals into features, and 0.31.3 shares
 * out the bonus bank points found in those features, so they must run in rising order of version.
 * Goal records are handed on by reference rather than copied, so old and new holders see the same
 * objects.
 */
#include "save/upgrades/LiveOpUpgrades.h"

#include <algorithm>

#include "foundation/Log.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "save/records/economy/LiveOpEventRecord.h"
#include "save/records/economy/LiveOpFeatureSaveRecords.h"
#include "save/records/economy/LiveOpGoalRecords.h"
#include "save/records/economy/LiveOpLogicRecords.h"
#include "save/records/economy/LiveOpOccurrenceAndExecutionRecords.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/QuestSaveRecords.h"

namespace mirrowen {

// Copies the list without its null entries; it is empty if there is no live ops record. Changes to
// an event reach the save through the shared reference, but dropping an event takes effect only
// when the list is written back.
static std::vector<Ref<LiveOpEventDto>> activeEvents(const PlayerModelDto& player) {
  std::vector<Ref<LiveOpEventDto>> events;
  if (player.m_liveOps) events = player.m_liveOps->m_activeEvents;
  std::erase(events, nullptr);
  return events;
}

static std::vector<Ref<AbstractLiveOpResultDto>> results(const PlayerModelDto& player) {
  std::vector<Ref<AbstractLiveOpResultDto>> results;
  if (player.m_liveOps) results = player.m_liveOps->m_eventResults;
  std::erase(results, nullptr);
  return results;
}

// Null for an empty reference as well as for a record of another type, so one test covers both.
// The pointer does not own the record.
template <class T, class Record>
static T* as(const Ref<Record>& record) {
  return dynamic_cast<T*>(record.get());
}

void PlayerModelUpgrade_0_8_4(PlayerModelDto& player) {
  const auto take = [](const std::string& text, CmsId& id) {
    const CmsId known = CmsId::parse(text);
    // Text that gives no valid id leaves the present id alone.
    if (known.IsValid()) id = known;
  };
  for (const auto& result : results(player)) {
    take(result->m_deprecated_eventId, result->m_liveOpId);
    take(result->m_deprecated_definitionId, result->m_eventDefinitionId);
    take(result->m_deprecated_scheduleId, result->m_legacyScheduleId);
  }
}

template <class Goal>
static void widen(const std::vector<Ref<Goal>>& goals) {
  for (const Ref<Goal>& goal : goals) {
    // Overwrites the present amount without comparing, so it suits only saves in which the old
    // field still holds the progress.
    if (goal) goal->m_collectedAmount = goal->m_deprecated_collectedAmount;
  }
}

void PlayerModelUpgrade_0_25_0(PlayerModelDto& player) {
  for (const auto& event : activeEvents(player)) {
    // Goals sit both on the event itself and inside its logic, in a list that depends on the
    // logic's type.
    widen(event->m_goalRecords);
    if (const auto* logic = as<GoalBasedLiveOpLogicDto>(event->m_logic)) widen(logic->m_goalRecords);
    if (const auto* logic = as<GoalWithShopLiveOpLogicDto>(event->m_logic)) widen(logic->m_storeGoalRecords);
    if (const auto* logic = as<SeasonPassLiveOpLogicDto>(event->m_logic))
      widen(logic->m_seasonPassGoalRecordDtos);
  }
}

void PlayerModelUpgrade_0_27_0(PlayerModelDto& player) {
  struct Theme {
    std::string_view schedule;
    const char* id;
  };
  // The schedule must match in full, and several may lead to one theme, as the last two do.
  // Results with other schedules keep the theme they have.
  static constexpr Theme themes[] = {
      {"SeasonPass-Themed-LakePass", "SeasonPass-Themed-Lake|052bc27f-3a78-4d20-b096-5155bc235cd8"},
      {"SeasonPass-GenericAutumn2022", "SeasonPass-Generic-Autumn|5d1cd52e-0383-4b50-b356-45e44e2c3fb0"},
      {"SeasonPass-GenericSummer2023", "SeasonPass-Generic-Summer|e0999d31-720e-45a4-9945-273e1d789d0c"},
      {"SeasonPass-Themed-Prologue", "SeasonPass-Themed-Prologue|e6aedc6a-e49f-40ac-8cd2-6c9e9cb47255"},
      {"SeasonPass-BonusBankFeb2023", "SeasonPass-Generic-Spring|5fed3a78-c7db-4ac0-a872-348a9902b311"},
      {"SeasonPass-GenericWinter2022", "SeasonPass-Generic-Winter|8e5fdd71-ffdf-48bb-aead-857802f430fc"},
      {"SeasonPass-BonusBankWinterJan2023",
       "SeasonPass-Generic-Winter|8e5fdd71-ffdf-48bb-aead-857802f430fc"}};
  for (const auto& result : results(player)) {
    for (const Theme& theme : themes) {
      if (result->m_legacyScheduleId.m_Id == theme.schedule) result->m_themeId = CmsId::parse(theme.id);
    }
  }
}

void PlayerModelUpgrade_0_29_0(PlayerModelDto& player) {
  for (const auto& event : activeEvents(player)) {
    if (const auto* logic = as<LeaderboardBasedLiveOpLogicDto>(event->m_logic)) {
      const auto leaderboard = make<LocalLeaderboardLiveOpFeatureDto>();
      leaderboard->m_leaderboardId = logic->m_leaderboardId;
      leaderboard->m_hasReceivedReward = logic->m_hasReceivedReward;
      const auto donation = make<CoinDonationLiveOpFeatureDto>();
      donation->m_timesUsedCoinDonation = logic->m_timesUsedCoinDonation;
      event->m_featureProcessors.push_back(leaderboard);
      event->m_featureProcessors.push_back(donation);
      // Comes after the copying, since logic points into the record released here.
      event->m_logic.reset();
    }
    for (const auto& old : event->m_dep_logicProcessors) {
      if (const auto* logic = as<CommunityGoalLiveOpLogicDto>(old)) {
        const auto track = make<CommunityGoalTrackLiveOpFeatureDto>();
        track->m_goalRecords = logic->m_goalRecords;
        event->m_featureProcessors.push_back(track);
      }
    }
  }
}

static void convertSeasonPass(LiveOpEventDto& event, const SeasonPassLiveOpLogicDto& logic) {
  const auto tiers = make<RewardTiersLiveOpFeatureDto>();
  const auto bonusBank = make<BonusBankRewardTiersLiveOpFeatureDto>();
  for (const auto& record : logic.m_seasonPassGoalRecordDtos) {
    if (!record) continue;
    // Every record that is not null goes into the tiers; a bonus bank record goes into the bank as
    // well, as the same object. With 10 records of which 3 are bonus records, tiers holds 10 and
    // the bank 3, and points changed in the bank show in the tiers too.
    tiers->m_goalsRecords.push_back(record);
    if (auto* bonus = as<BonusBankRewardTierGoalRecordDto>(record))
      bonusBank->m_goalsRecords.emplace_back(bonus);
  }
  const auto pass = make<SeasonPassLiveOpFeatureDto>();
  pass->m_hasPurchasedPremiumPass = logic.m_hasPurchasedPremiumPass;
  pass->m_hasPurchasedUpgradedPass = logic.m_hasPurchasedUpgradedPass;
  const auto daily = make<DailyQuestsLiveOpFeatureDto>();
  const auto seasonal = make<SeasonalQuestsLiveOpFeatureDto>();
  // Without a quest record both quest features are still added, as newly made.
  if (const auto& quests = logic.m_seasonPassQuestDto) {
    daily->m_activeQuests = quests->m_activeDailyQuests;
    daily->m_finishedQuests = quests->m_finishedDailyQuests;
    seasonal->m_activeQuests = quests->m_activeSeasonalQuests;
    seasonal->m_finishedQuests = quests->m_finishedSeasonalQuests;
  }
  auto& features = event.m_featureProcessors;
  // The bank is added only when it has records, unlike the other four.
  if (!bonusBank->m_goalsRecords.empty()) features.push_back(bonusBank);
  features.push_back(pass);
  features.push_back(tiers);
  features.push_back(daily);
  features.push_back(seasonal);
}

void PlayerModelUpgrade_0_31_0(PlayerModelDto& player) {
  if (!player.m_liveOps) return;
  std::vector<Ref<LiveOpEventDto>> kept;
  for (const auto& event : activeEvents(player)) {
    // A reference of its own keeps the logic alive past the reset below.
    if (const Ref<AbstractLiveOpLogicDto> logic = event->m_logic; as<SeasonPassLiveOpLogicDto>(logic)) {
      const std::string& definition = event->m_eventDefinition.m_Id;
      const std::string schedule = event->m_occurence ? event->m_occurence->m_scheduleId : std::string();
      // One matching prefix is enough to keep the event. Without an occurrence the schedule is
      // empty, so only the definition can save it.
      if (!definition.starts_with("SeasonPass-Generic-2023May") &&
          !definition.starts_with("SeasonPass-Generic-2023July") &&
          !schedule.starts_with("SeasonPass-Themed")) {
        Log::MessageRelease(
            "[PlayerModelUpgrade0_31_0] Season pass event is not supported. Event definition: " + definition +
            " - ScheduleId: " + schedule);
        continue;
      }
      convertSeasonPass(*event, *as<SeasonPassLiveOpLogicDto>(logic));
      event->m_logic.reset();
    }
    kept.push_back(event);
  }
  // activeEvents returned a copy, so the shortened list has to be put back.
  player.m_liveOps->m_activeEvents = std::move(kept);
}

// Fills the bonus bank's records with 500 points each, in their order. Returns whether there were any points.
static bool redistribute(const BonusBankRewardTiersLiveOpFeatureDto& bank) {
  constexpr int64_t fullRecord = 500;
  std::vector<Ref<BonusBankRewardTierGoalRecordDto>> records = bank.m_goalsRecords;
  std::erase(records, nullptr);
  int64_t points = 0;
  // Summed before the loop below starts to overwrite the amounts.
  for (const auto& record : records) points += record->m_collectedAmount;
  // All negative overrides count as -1 and, the sort being stable, keep their stored order ahead
  // of the others: 2, -5, 0, -1 becomes -5, -1, 0, 2. Only the local copy is sorted.
  std::ranges::stable_sort(
      records, {}, [](const auto& record) { return std::max(record->m_goalIndexOverride, -1); });
  int64_t rest = points;
  for (const auto& record : records) {
    // With 700 points the first record gets 500 and the second the remaining 200.
    record->m_collectedAmount = std::min(rest, fullRecord);
    if (rest < fullRecord) break;
    rest -= fullRecord;
  }
  return points > 0;
}

void PlayerModelUpgrade_0_31_3(PlayerModelDto& player) {
  for (const auto& event : activeEvents(player)) {
    bool hadPoints = false;
    LiveOpGoalRecordDto* lastTier = nullptr;
    for (const auto& feature : event->m_featureProcessors) {
      if (const auto* bank = as<BonusBankRewardTiersLiveOpFeatureDto>(feature))
        hadPoints = redistribute(*bank);
      if (const auto* tiers = as<RewardTiersLiveOpFeatureDto>(feature)) {
        lastTier = tiers->m_goalsRecords.empty() ? nullptr : tiers->m_goalsRecords.back().get();
      }
    }
    // Checked once all features are seen, so the bank and the tiers may come in either order.
    if (!lastTier || !hadPoints || !event->m_eventDefinition.IsValid()) continue;
    const bool isRebalanced = event->m_eventDefinition.m_Id.find("Rebalanced") != std::string::npos;
    // Written after the redistribution, so this amount stands even where the last tier is also one
    // of the bank's records.
    lastTier->m_collectedAmount = isRebalanced ? 2015 : 1560;
  }
}

void PlayerModelUpgrade_0_34_0(PlayerModelDto& player) {
  for (const auto& event : activeEvents(player)) {
    // The main logic decides for the whole event: if it is not goal based, the older processors
    // are not converted either.
    if (!as<GoalBasedLiveOpLogicDto>(event->m_logic)) continue;
    const auto add = [&](const Ref<AbstractLiveOpLogicDto>& old) {
      const auto* logic = as<GoalBasedLiveOpLogicDto>(old);
      if (!logic) return;
      const auto goals = make<CollectionGoalListLiveOpFeatureDto>();
      goals->m_goalRecords = logic->m_goalRecords;
      event->m_featureProcessors.push_back(goals);
    };
    // The main logic's goals come before those of the older processors, with one feature for each
    // logic.
    add(event->m_logic);
    for (const auto& old : event->m_dep_logicProcessors) add(old);
  }
}

void PlayerModelUpgrade_0_45_4(PlayerModelDto& player) {
  for (const auto& event : activeEvents(player)) {
    if (event->m_eventDefinition.m_Id.find("GoodCause-2024") == std::string::npos) continue;
    ActionToolkitLiveOpFeatureDto* toolkit = nullptr;
    CommunityGoalTrackLiveOpFeatureDto* track = nullptr;
    for (const auto& feature : event->m_featureProcessors) {
      if (auto* found = as<ActionToolkitLiveOpFeatureDto>(feature)) toolkit = found;
      if (auto* found = as<CommunityGoalTrackLiveOpFeatureDto>(feature)) track = found;
    }
    if (!toolkit || !track) continue;
    // One for each goal that has none yet.
    auto& items = toolkit->m_actionToolKitItems;
    // With 2 items and 5 goals the loop looks at the goals at 2, 3 and 4, so items already there
    // are not changed.
    for (size_t i = items.size(); i < track->m_goalRecords.size(); ++i) {
      const Ref<LiveOpGoalRecordDto>& goal = track->m_goalRecords[i];
      if (!goal) continue;
      goal->m_hasBeenCollected = goal->m_hasBeenAcknowledged && !goal->m_hasBeenCollected;
      items.push_back(make<ActionToolKitItemDto>());
      items.back()->m_hasBeenAcknowledged = items.back()->m_hasBeenCollected = goal->m_hasBeenCollected;
    }
    // Only the first matching event that has both features is handled; one that lacks either does
    // not end the search.
    return;
  }
}

}  // namespace mirrowen
