/*
 * Builds the features of one event from its content and then treats them as a group. The
 * constructor walks from the deepest base event up to the event itself, so that later components
 * can replace earlier ones, and only then subscribes to the features that are left. Activation,
 * pending actions, results and saving all go through the same ordered list, and where one answer
 * is wanted, the first feature that has one wins. Saved records find their way back by kind and
 * id.
 */
#include "liveops/features/FeatureProcessorWrapper.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/framework/KindsOf.h"
#include "content/framework/VeskItemUtil.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "liveops/features/FeedbackCellLiveOpFeature.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "liveops/features/LiveOpMonetisationFeature.h"
#include "liveops/features/MilestonePoolLiveOpFeature.h"
#include "liveops/features/QuestFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "liveops/features/ShopGoalListLiveOpFeature.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {
namespace {

// An event can be based on another, and that on a third.
constexpr int32_t mostBases = 16;

// Pairs each kind of definition with the feature that plays it, and is built once, on first use. A
// new kind has to be added here: without its line, add() logs an error and leaves the component
// out.
const auto& kinds() {
  static const auto kinds =
      KindsOf<AbstractLiveOpFeature, AbstractLiveOpFeatureDefinition, LiveOpEvent&>()
          .Add<TrackerLiveOpFeatureDefinition, TrackerLiveOpFeature>()
          .Add<RewardTiersLiveOpFeatureDefinition, RewardTiersLiveOpFeature>()
          .Add<BonusBankRewardTiersLiveOpFeatureDefinition, BonusBankRewardTiersLiveOpFeature>()
          .Add<CollectionGoalListLiveOpFeatureDefinition, CollectionGoalListLiveOpFeature>()
          .Add<ShopGoalListLiveOpFeatureDefinition, ShopGoalListLiveOpFeature>()
          .Add<MilestonePoolLiveOpFeatureDefinition, MilestonePoolLiveOpFeature>()
          .Add<SeasonPassLiveOpFeatureDefinition, SeasonPassLiveOpFeature>()
          .Add<LiveOpMonetisationFeatureDefinition, LiveOpMonetisationFeature>()
          .Add<IncrementCurrencyLiveOpFeatureDefinition, IncrementCurrencyLiveOpFeature>()
          .Add<GiftOpLiveOpFeatureDefinition, GiftOpLiveOpFeature>()
          .Add<CoinDonationLiveOpFeatureDefinition, CoinDonationLiveOpFeature>()
          .Add<FeedbackCellLiveOpFeatureDefiniiton, FeedbackCellLiveOpFeature>()
          .Add<DailyQuestsLiveOpFeatureDefinition, DailyQuestsLiveOpFeature>()
          .Add<SeasonalQuestsLiveOpFeatureDefinition, SeasonalQuestsLiveOpFeature>()
          .Add<RewardBehaviourLiveOpFeatureDefinition, RewardBehaviourLiveOpFeature>()
          .Add<CollectRewardItemsFromBoardFeatureDefintion, CollectRewardItemsFromBoardLiveOpFeature>()
          .Add<DefaultLiveOpResultFeatureDefinition, DefaultLiveOpResultFeature>()
          .Add<ContentGateFeatureDefinition, ContentGateLiveOpFeature>()
          .Add<LocalLeaderboardLiveOpFeatureDefinition, LocalLeaderboardLiveOpFeature>()
          .Add<RankedRewardsLiveOpFeatureDefinition, RankedRewardsLiveOpFeature>()
          .Add<MetaRewardForWinnerLiveOpFeatureDefinition, MetaRewardForWinnerLiveOpFeature>()
          .Add<CommunityGoalTrackLiveOpFeatureDefinition, CommunityGoalLiveOpFeature>()
          .Add<ActionToolkitLiveOpFeatureDefinition, ActionToolkitLiveOpFeature>()
          .Add<SurveyLiveOpFeatureDefinition, SurveyLiveOpFeature>();
  return kinds;
}

bool isSameKind(const AbstractLiveOpFeature& a, const AbstractLiveOpFeature& b) {
  // Compares the exact classes, so a feature and one derived from it count as two kinds.
  return typeid(a) == typeid(b);
}

// Of these an event has one of a kind, whatever ids they have.
bool isAlone(const AbstractLiveOpFeature& feature) {
  // The caller also asks for the same exact class, so two different subclasses of
  // QuestsLiveOpFeature can stand side by side in one event.
  return dynamic_cast<const QuestsLiveOpFeature*>(&feature) ||
         dynamic_cast<const MilestonePoolLiveOpFeature*>(&feature);
}

bool mayBeThere(const AbstractLiveOpFeatureDefinition& component) {
  const auto* conditional =
      dynamic_cast<const AbstractConditionalIdentifiedLiveOpFeatureDefinition*>(&component);
  // Components without conditions may come in at once; the others need all their conditions to
  // hold. This is asked while the wrapper is built, so a condition that changes later neither adds
  // nor removes a feature here.
  return !conditional ||
         DataConditionalResolver::Instance().Resolve(conditional->m_conditions, ResolveLogic::All);
}

}  // namespace

const LiveOpFeatureId* AbstractLiveOpFeature::FeatureId() const {
  const auto* identified = dynamic_cast<const AbstractIdentifiedLiveOpFeatureDefinition*>(m_definition.get());
  // Null has two meanings: the definition is of a kind without ids, or its id isn't set. add()
  // compares these pointers directly, while hasSameId() compares guids, because a record holds its
  // own copy of the id.
  return identified ? identified->m_featureId.value() : nullptr;
}

FeatureProcessorWrapper::FeatureProcessorWrapper(LiveOpEvent& event, const LiveOpEventDefinition& definition)
    : m_event(event), m_definition(definition) {
  // Everything is built before anyone is heard, so features that were replaced on the way get no
  // listener, and those that remain get one each.
  build(definition, 0);
  for (const Ref<AbstractLiveOpFeature>& feature : m_processors) {
    feature->onChange.add(*this, [this](AbstractLiveOpFeature&) { onChange.raise(); });
    feature->onFeatureLogicFinished.add(*this, [this](AbstractLiveOpFeature&) { onLogicFinished(); });
  }
}

FeatureProcessorWrapper::~FeatureProcessorWrapper() { Deactivate(); }

void FeatureProcessorWrapper::build(const LiveOpEventDefinition& definition, int32_t depth) {
  const LiveOpEventDefinition* base = definition.m_baseDefinition.value();
  // Bases come first, so that what the event itself lists can replace what it inherits. The limit
  // allows 16 bases below the event and also ends a chain that leads back to itself.
  if (base && depth < mostBases) build(*base, depth + 1);
  const auto& components = definition.m_featureComponents;
  // Goes from the last component to the first. As a later add() replaces an earlier one, of two in
  // the same list that clash the one listed first stays.
  for (auto component = components.rbegin(); component != components.rend(); ++component) {
    if (*component) add(**component);
  }
}

bool FeatureProcessorWrapper::Plays(const VeskItem& component) { return kinds().Plays(component); }

// Each feature has a copy of its content, in which skins resolve through this event.
void FeatureProcessorWrapper::add(const AbstractLiveOpFeatureDefinition& component) {
  if (!Plays(component)) {
    Log::Error("[FeatureProcessorWrapper] No processor found for logic component " +
               std::string(component.recordType().name) + " found in " + m_definition.m_Id +
               " event definition");
    return;
  }
  // A component that may not be there replaces nothing either: a feature of the same kind and id
  // from a base event stays in its place.
  if (!mayBeThere(component)) return;
  // The parent is set on a copy, as the same content can also be the base of other events.
  const Ref<AbstractLiveOpFeatureDefinition> copy = VeskItemUtil::Duplicate(component);
  CMSService::SharedRegistry().PropagateRegistry(*copy);
  // The parent is the event that is being played, even for a component that was listed by one of
  // its bases. So inherited features take on the look of this event.
  copy->CmsSetParent(const_cast<LiveOpEventDefinition*>(&m_definition));
  const Ref<AbstractLiveOpFeature> feature = kinds().Create(*copy, m_event);

  const auto isSame = [&](const auto& other) { return isSameKind(*other, *feature); };
  // Only a feature of the same exact kind can be replaced, and it must share the id or be one that
  // stands alone. Two identified features without an id also match, as null equals null. Kinds
  // that carry no id at all can occur several times.
  const auto replaced = std::ranges::find_if(m_processors, [&](const auto& other) {
    const bool hasSameId =
        dynamic_cast<const AbstractIdentifiedLiveOpFeatureDefinition*>(&feature->definition()) &&
        other->FeatureId() == feature->FeatureId();
    return isSame(other) && (hasSameId || isAlone(*feature));
  });
  // The new feature takes over the place of the old one, so an override doesn't change the order
  // in which features are asked.
  if (replaced != m_processors.end()) {
    *replaced = feature;
    return;
  }
  // Those of one kind stand together.
  const auto last = std::find_if(m_processors.rbegin(), m_processors.rend(), isSame);
  // Searching from the back, base() points just behind the last feature of this kind. With A1, B1
  // in the list, A2 goes between them: A1, A2, B1. A kind that isn't there yet goes to the end.
  m_processors.insert(last == m_processors.rend() ? m_processors.end() : last.base(), feature);
}

void FeatureProcessorWrapper::onLogicFinished() {
  // Each feature that finishes leads to a check of them all. One whose IsLogicComplete() stays
  // false, like the survey, keeps this event from being raised.
  if (IsAllLogicComplete()) onAllFeatureLogicFinished.raise();
}

void FeatureProcessorWrapper::Activate() {
  // The flag is set before the loop, so a further call, even one made by a feature while it
  // starts, does nothing.
  if (std::exchange(m_isActive, true)) return;
  for (const Ref<AbstractLiveOpFeature>& feature : m_processors) feature->Activate();
}

void FeatureProcessorWrapper::Deactivate() {
  if (!std::exchange(m_isActive, false)) return;
  for (const Ref<AbstractLiveOpFeature>& feature : m_processors) feature->Deactivate();
  // A second pass, so that the listeners held in m_whileActive stay until each feature has been
  // deactivated. In one pass, the first features would already be deaf to what the later ones
  // report while they stop.
  for (const Ref<AbstractLiveOpFeature>& feature : m_processors) feature->m_whileActive.stopListening();
}

void FeatureProcessorWrapper::EndEvent() {
  for (const Ref<AbstractLiveOpFeature>& feature : m_processors) feature->OnEventEnded();
}

bool FeatureProcessorWrapper::IsAllLogicComplete() const {
  return std::ranges::all_of(m_processors, [](const auto& feature) { return feature->IsLogicComplete(); });
}

Ref<AbstractQueueItem> FeatureProcessorWrapper::TakePendingAction() const {
  for (const Ref<AbstractLiveOpFeature>& feature : m_processors) {
    // Stops at the first action. The features behind it aren't asked, so what they have waiting
    // stays with them for a later call.
    if (Ref<AbstractQueueItem> action = feature->TakePendingAction()) return action;
  }
  return nullptr;
}

Ref<AbstractLiveOpResultDto> FeatureProcessorWrapper::GetResult() const {
  for (const Ref<AbstractLiveOpFeature>& feature : m_processors) {
    if (Ref<AbstractLiveOpResultDto> result = feature->CreateResult()) return result;
  }
  return nullptr;
}

std::vector<Ref<AbstractLiveOpFeatureDto>> FeatureProcessorWrapper::ToDto() const {
  std::vector<Ref<AbstractLiveOpFeatureDto>> records;
  for (const Ref<AbstractLiveOpFeature>& feature : m_processors) {
    const Ref<AbstractLiveOpFeatureDto> record = feature->ToDto();
    if (!record) continue;
    auto* identified = dynamic_cast<AbstractIdentifiedLiveOpFeatureDto*>(record.get());
    // The id is written here for all kinds alike, so that the features needn't save it themselves.
    // FromDto() relies on it to tell two features of one kind apart.
    if (identified && feature->FeatureId()) identified->m_featureId = CmsId(*feature->FeatureId());
    records.push_back(record);
  }
  return records;
}

static bool hasSameId(const AbstractLiveOpFeature& feature, const AbstractLiveOpFeatureDto& record) {
  const auto* identified = dynamic_cast<const AbstractIdentifiedLiveOpFeatureDto*>(&record);
  // A record without a valid id, or of a kind that has none, fits only a feature without an id.
  if (!identified || !identified->m_featureId.IsValid()) return !feature.FeatureId();
  return feature.FeatureId() && identified->m_featureId.Equals(feature.FeatureId()->guid());
}

// A record goes to the feature of its kind and id. The content may have given the feature another id since:
// what is left over then goes to the first of its kind that has nothing yet.
void FeatureProcessorWrapper::FromDto(const std::vector<Ref<AbstractLiveOpFeatureDto>>& records) {
  // A list of its own, from which each feature is taken once it has its record. So no feature is
  // loaded twice.
  auto waiting = m_processors;
  std::vector<Ref<AbstractLiveOpFeatureDto>> left = records;
  std::erase(left, nullptr);
  // All exact matches are made before any loose one. If a record has id A and the feature now has
  // id B, the first round passes it by and the second loads it, unless a record with id B has
  // already taken that feature.
  for (const bool mustHaveSameId : {true, false}) {
    std::erase_if(left, [&](const Ref<AbstractLiveOpFeatureDto>& record) {
      const auto found = std::ranges::find_if(waiting, [&](const Ref<AbstractLiveOpFeature>& feature) {
        return feature->IsSavedAs(*record) && (!mustHaveSameId || hasSameId(*feature, *record));
      });
      if (found == waiting.end()) return false;
      (*found)->FromDto(*record);
      waiting.erase(found);
      // True removes the record from those left over, so the second round and the error below see
      // only what found no feature.
      return true;
    });
  }
  for (const Ref<AbstractLiveOpFeatureDto>& record : left) {
    Log::Error("[FeatureProcessorWrapper::FromDto] Could not find processor of type " +
               std::string(record->recordType().name) + " in " + m_definition.m_Id);
  }
}

}  // namespace mirrowen
