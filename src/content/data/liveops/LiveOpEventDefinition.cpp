/*
 * Works out what a live event consists of once its chain of base events is counted in, and answers
 * questions about the result. merged() walks from the event to its farthest base, lays phases,
 * features and components over each other from that base back to the event, and keeps the outcome
 * in m_merged until CmsClearCache drops it. The queries for phases, features and components read
 * that outcome, so inherited parts count like the event's own. Plain fields such as the name or
 * the skin are not merged.
 */
#include "content/data/liveops/LiveOpEventDefinition.h"

#include <algorithm>

#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/QuestFeatureDefinitions.h"
#include "content/data/liveops/ScheduleDeliveryData.h"
#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/shared/SkinnedObjects.h"
#include "content/framework/Fields.h"
#include "content/framework/ICmsRegistry.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"

namespace mirrowen {

// The numbers belong to their class: 1 is m_Name here and m_prefix in the template, which derives
// from this class. They don't rise with the order of the fields, so a new field needs a number
// that is free in the whole list, not just the one after its neighbour.
MIRROWEN_FIELDS(AbstractLiveOpEventDefinition,
                FIELD(27, m_baseDefinition),
                FIELD(20, m_LiveOpId),
                FIELD(1, m_Name),
                FIELD(24, m_ThemeId),
                FIELD(32, m_skin),
                FIELD(34, m_skinEntrypoint),
                FIELD(33, m_skinDeeplink),
                FIELD(11, m_mapArea),
                FIELD(17, m_rewardModifiers),
                FIELD(6, m_phases).of(AbstractLiveOpPhaseDefinitionInheritance),
                FIELD(35, m_featureComponents).of(AbstractLiveOpFeatureDefinitionInheritance),
                FIELD(30, m_dataComponents).of(AbstractLiveOpComponentDefinitionInheritance),
                FIELD(8, m_eventDuration),
                FIELD(26, m_durationType))

MIRROWEN_FIELDS(LiveOpEventDefinition)

MIRROWEN_FIELDS(LiveOpEventDefinitionTemplate, FIELD(1, m_prefix), FIELD(2, m_duplicateSkin))

MIRROWEN_UNION(AbstractLiveOpEventDefinitionInheritance,
               {&AbstractLiveOpEventDefinition::Record, 0},
               {&LiveOpEventDefinition::Record, 1},
               {&LiveOpEventDefinitionTemplate::Record, 2})

// Puts a record in the place of the one of its exact class; false when there is none.
template <class T>
static bool replaceSameClass(std::vector<Ref<T>>& list, const Ref<T>& record) {
  // Compares the addresses of the record types, so a record of a derived class is no match. Both
  // sides are dereferenced, so callers have to sort out null records first.
  const auto same = std::ranges::find_if(
      list, [&](const Ref<T>& other) { return &other->recordType() == &record->recordType(); });
  if (same == list.end()) return false;
  *same = record;
  return true;
}

template <class T>
static void addOrReplace(std::vector<Ref<T>>& list, const std::vector<Ref<T>>& own) {
  // With A and B in the list, and a new B and a C to add, the list becomes A, new B, C: a
  // replacement keeps the old position. Null records are dropped here, so readers of the merged
  // lists need no check for them.
  for (const Ref<T>& record : own) {
    if (record && !replaceSameClass(list, record)) list.push_back(record);
  }
}

// The phases of an event take the place of its base's; only an event without a base brings phases of its own.
static void mergePhases(std::vector<Ref<AbstractLiveOpPhaseDefinition>>& phases,
                        const LiveOpEventDefinition& event,
                        const LiveOpEventDefinition* base) {
  for (const Ref<AbstractLiveOpPhaseDefinition>& phase : event.m_phases) {
    if (!phase) continue;
    // Runs before base is looked at, because a replacement counts in both cases: over a phase of
    // the base, or over an earlier one of the same event. A phase that is new to a base is only
    // logged and dropped.
    const bool isReplacement = replaceSameClass(phases, phase);
    const std::string phaseClass(phase->recordType().name);
    if (base && !isReplacement) {
      Log::Error("Event " + event.m_Id + " inherits from " + base->m_Id + " but defines a phase with type " +
                 phaseClass + " that doesn't exist in its base definition. This is not supported");
    } else if (!base && isReplacement) {
      Log::Error("Event " + event.m_Id + " has two phases of type " + phaseClass + ". The later one counts");
    } else if (!base) {
      phases.push_back(phase);
    }
  }
}

static Ref<AbstractLiveOpDataComponentDefinition> copyOf(
    const AbstractLiveOpDataComponentDefinition& component) {
  // The copy is made by writing the component to a buffer and reading it into a new record of the
  // same class, which is also why the cast below holds.
  Ref<VeskItem> copy = component.recordType().create();
  copy->FromBuffer(component.ToBuffer());
  return Ref<AbstractLiveOpDataComponentDefinition>(
      static_cast<AbstractLiveOpDataComponentDefinition*>(copy.get()));
}

const LiveOpEventDefinition::Merged& LiveOpEventDefinition::merged() const {
  if (m_merged) return *m_merged;

  std::vector<const LiveOpEventDefinition*> line;  // from the farthest base to this event
  // If A is based on B and B on A, the walk from A collects B and A, meets A again and stops.
  // Without the check it would never end.
  for (const LiveOpEventDefinition* event = this; event; event = event->m_baseDefinition.value()) {
    if (contains(line, event)) {
      Log::Error("Event " + event->m_Id + " is based on itself");
      break;
    }
    // Inserting at the front puts bases before the events built on them, so that what is merged
    // later wins.
    line.insert(line.begin(), event);
  }

  auto merged = std::make_unique<Merged>();
  const LiveOpEventDefinition* base = nullptr;
  for (const LiveOpEventDefinition* event : line) {
    // Only phases and features are reported here; a null data component is skipped by addOrReplace
    // without a message.
    if (contains(event->m_phases, nullptr) || contains(event->m_featureComponents, nullptr)) {
      Log::Error("Event " + event->m_Id + " has phases or features of unknown types. They are left out");
    }
    mergePhases(merged->phases, *event, base);
    addOrReplace(merged->features, event->m_featureComponents);
    addOrReplace(merged->components, event->m_dataComponents);
    base = event;
  }
  // Components are copied after the merge, so replaced ones cost no copy and the base's own
  // records keep their parent. Phases and features are not copied but shared with the events that
  // define them.
  for (Ref<AbstractLiveOpDataComponentDefinition>& component : merged->components) {
    component = copyOf(*component);
    // There is no registry to hand on until CmsInsertRegistry has been called.
    if (m_registry) m_registry->PropagateRegistry(*component);
    component->CmsSetParent(const_cast<LiveOpEventDefinition*>(this));
  }
  // Stored only when complete. References and component pointers taken from it end with the next
  // CmsClearCache, so callers shouldn't keep them across a content change.
  m_merged = std::move(merged);
  return *m_merged;
}

VeskItem* LiveOpEventDefinition::findFeature(const RecordType& type, const LiveOpFeatureId* featureId) const {
  for (const Ref<AbstractLiveOpFeatureDefinition>& feature : merged().features) {
    if (!feature->recordType().isA(type)) continue;
    // A feature without an id field matches whatever id is asked for. Ids are compared as pointers
    // to their rows, and a null featureId accepts the first feature of the type.
    const auto* identified = dynamic_cast<const AbstractIdentifiedLiveOpFeatureDefinition*>(feature.get());
    if (!featureId || !identified || identified->m_featureId.value() == featureId) return feature.get();
  }
  return nullptr;
}

VeskItem* LiveOpEventDefinition::findComponent(const RecordType& type) const {
  VeskItem* derived = nullptr;
  for (const Ref<AbstractLiveOpDataComponentDefinition>& component : merged().components) {
    // An exact match wins even when a derived component stands before it; otherwise the first
    // derived one is returned.
    if (&component->recordType() == &type) return component.get();
    if (!derived && component->recordType().isA(type)) derived = component.get();
  }
  return derived;
}

template <class Phase>
static const Phase* findPhase(const LiveOpEventDefinition& event) {
  for (const Ref<AbstractLiveOpPhaseDefinition>& phase : event.GetPhases()) {
    if (const auto* found = dynamic_cast<const Phase*>(phase.get())) return found;
  }
  return nullptr;
}

bool LiveOpEventDefinition::HasForeshadowingPhase() const {
  return findPhase<ForeshadowingPhaseDefinition>(*this) != nullptr;
}

TimeSpan LiveOpEventDefinition::GetForeshadowingTime() const {
  // Without the phase the result is a default TimeSpan, so HasForeshadowingPhase is needed to tell
  // a missing phase from an empty time.
  const auto* phase = findPhase<ForeshadowingPhaseDefinition>(*this);
  return phase ? phase->m_timeSpentForeshadowing : TimeSpan();
}

TimeSpan LiveOpEventDefinition::GetCompletionTime() const {
  const auto* phase = findPhase<CompletedPhaseDefinition>(*this);
  return phase ? phase->m_timeSpentCompleted : TimeSpan();
}

const RecordType& LiveOpEventDefinition::GetOccurrenceType() const {
  return TryGetLogicFeatureDefinition<ContentGateFeatureDefinition>()
             ? EndOfContentScheduleOccurrenceDefinition::Record
             : LiveOpScheduleOccurrenceDefinition::Record;
}

bool LiveOpEventDefinition::HasFixedDuration() const {
  return TryGetLogicFeatureDefinition<DailyQuestsLiveOpFeatureDefinition>() != nullptr;
}

TimeSpan LiveOpEventDefinition::GetFixedDuration() const {
  const auto* quests = TryGetLogicFeatureDefinition<DailyQuestsLiveOpFeatureDefinition>();
  // Seven quest sets give seven days. The sets may come from a base event, since the feature is
  // looked up in the merged list.
  return quests ? TimeSpan::fromDays(double(quests->m_questSets.size())) : TimeSpan();
}

std::vector<FeaturePackageDefinition*> LiveOpEventDefinition::GetRequiredFeaturePackages() const {
  // An event with its own package component replaces the base's list of packages as a whole; the
  // two lists are not joined.
  const auto* packages = GetComponent<AssetPackageLiveOpComponent>();
  return packages ? ExtractValues(packages->m_requiredPackages) : std::vector<FeaturePackageDefinition*>();
}

void LiveOpEventDefinition::CmsInsertRegistry(ICmsRegistry& registry) { m_registry = &registry; }

}  // namespace mirrowen
