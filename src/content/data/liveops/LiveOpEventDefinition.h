#pragma once

#include <memory>

#include "content/data/packages/IFeaturePackageDependentItem.h"
#include "content/framework/IVeskTableItemInheritance.h"
#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractLiveOpDataComponentDefinition;
class AbstractLiveOpFeatureDefinition;
class AbstractLiveOpPhaseDefinition;
class ICmsRegistry;
class LiveOpEventDefinition;
class LiveOpEventId;
class LiveOpFeatureId;
class LiveOpThemeId;
class MapAreaDefinition;
class RewardModifierDefinition;

// How the end of an event's starting and running phases is found.
enum class LiveOpEventDurationOption : int32_t {
  None = 0,            // the end that the schedule gives
  ForceFromStart = 1,  // the event's duration, counted from the start of the phase
};

// What events and templates for events have in common.
class AbstractLiveOpEventDefinition : public VeskTableItem {
 public:
  VeskItemReference<LiveOpEventDefinition> m_baseDefinition;
  VeskItemReference<LiveOpEventId> m_LiveOpId;
  LocString m_Name;
  VeskItemReference<LiveOpThemeId> m_ThemeId;
  VeskItemReference<SkinObjectDefinition> m_skin;
  SkinItemReference m_skinEntrypoint;
  SkinItemReference m_skinDeeplink;
  VeskItemReference<MapAreaDefinition> m_mapArea;
  std::vector<VeskItemReference<RewardModifierDefinition>> m_rewardModifiers;
  std::vector<Ref<AbstractLiveOpPhaseDefinition>> m_phases;
  std::vector<Ref<AbstractLiveOpFeatureDefinition>> m_featureComponents;
  std::vector<Ref<AbstractLiveOpDataComponentDefinition>> m_dataComponents;
  TimeSpan m_eventDuration;
  LiveOpEventDurationOption m_durationType = LiveOpEventDurationOption::None;
  MIRROWEN_RECORD(AbstractLiveOpEventDefinition, VeskTableItem)
};

// One live event: its phases in order, its logic features and its data components, which each add one aspect.
//
// An event can be based on another. Its own phases, features and components then take the place of the base's
// of the same class; it can add features and components, but no phases. Everything else is not inherited.
class LiveOpEventDefinition : public AbstractLiveOpEventDefinition,
                              public ISkinnedVeskObject,
                              public IFeaturePackageDependentItem,
                              public IVeskTableItemInheritance {
 public:
  VeskTableItem* GetBaseItem() const override { return m_baseDefinition.value(); }
  const std::vector<Ref<AbstractLiveOpPhaseDefinition>>& GetPhases() const { return merged().phases; }
  bool HasForeshadowingPhase() const;
  TimeSpan GetForeshadowingTime() const;
  TimeSpan GetCompletionTime() const;

  const std::vector<Ref<AbstractLiveOpFeatureDefinition>>& GetFeatureDefinitionsInherited() const {
    return merged().features;
  }
  // The first feature of class T, with the given id where it has one; or null.
  template <class T>
  T* TryGetLogicFeatureDefinition(const LiveOpFeatureId* featureId = nullptr) const {
    return static_cast<T*>(findFeature(T::Record, featureId));
  }

  // The event's component of class T; null when the event lacks that aspect. It is the event's own copy, so
  // that skins resolve through this event also in what it inherits.
  template <class T>
  T* GetComponent() const {
    return static_cast<T*>(findComponent(T::Record));
  }

  // The class of its runs in a delivered schedule.
  const RecordType& GetOccurrenceType() const;
  // Events with daily quests last as many days as they have sets of them.
  bool HasFixedDuration() const;
  TimeSpan GetFixedDuration() const;

  SkinObjectDefinition* GetSkin() const override { return m_skin.value(); }
  std::vector<FeaturePackageDefinition*> GetRequiredFeaturePackages() const override;

  void CmsInsertRegistry(ICmsRegistry& registry) override;
  void CmsClearCache() override { m_merged.reset(); }
  MIRROWEN_RECORD(LiveOpEventDefinition, AbstractLiveOpEventDefinition)

 private:
  // What the event and its bases come to. Made when first asked for, and anew after the content changed.
  struct Merged {
    std::vector<Ref<AbstractLiveOpPhaseDefinition>> phases;
    std::vector<Ref<AbstractLiveOpFeatureDefinition>> features;
    std::vector<Ref<AbstractLiveOpDataComponentDefinition>> components;
  };
  const Merged& merged() const;
  VeskItem* findFeature(const RecordType& type, const LiveOpFeatureId* featureId) const;
  VeskItem* findComponent(const RecordType& type) const;

  Weak<ICmsRegistry> m_registry;
  mutable std::unique_ptr<const Merged> m_merged;
};

// A pattern that the content tools make new events from.
class LiveOpEventDefinitionTemplate : public AbstractLiveOpEventDefinition {
 public:
  std::string m_prefix;
  bool m_duplicateSkin = false;
  MIRROWEN_RECORD(LiveOpEventDefinitionTemplate, AbstractLiveOpEventDefinition)
};

extern const IVeskUnion AbstractLiveOpEventDefinitionInheritance;

}  // namespace mirrowen
