#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/data/rewards/RewardItem.h"
#include "engine/Event.h"
#include "foundation/ExecutionQueue.h"
#include "save/records/economy/LiveOpFeatureSaveRecords.h"

namespace mirrowen {

class AbstractLiveOpPhase;
class AbstractLiveOpResultDto;
class LiveOpEvent;

// One thing that a live event does: it counts points, it has goals, it pays for them. All features of an
// event are made with it, and active while a phase lets them be. What a feature has to remember it saves in a
// record of its own.
//
// A new kind is a class with the constructor of this one, and a line in FeatureProcessorWrapper.cpp.
class AbstractLiveOpFeature : public Object {
 public:
  AbstractLiveOpFeature(LiveOpEvent& event, Ref<AbstractLiveOpFeatureDefinition> definition)
      : m_event(event), m_definition(std::move(definition)) {}

  Event<AbstractLiveOpFeature&> onChange;
  Event<AbstractLiveOpFeature&> onFeatureLogicFinished;

  const AbstractLiveOpFeatureDefinition& definition() const { return *m_definition; }
  // Null for kinds of which an event has only one.
  const LiveOpFeatureId* FeatureId() const;

  // All features are there, and none has been loaded yet.
  virtual void Initialize() {}
  virtual void Activate() {}
  virtual void Deactivate() {}
  virtual void OnEventEnded() {}

  // What the phases of the event ask of it, in their order.

  // False while the player hasn't done yet what he must to take part. The event begins without him at its
  // end.
  virtual bool IsReadyToStart() const { return true; }
  // It is played for the first time, and the feature active.
  virtual void OnEventStarted() {}
  // Something new to show, such as new quests while it is played, or before the player gets what he missed;
  // null for nothing.
  virtual Ref<AbstractQueueItem> TakePendingAction() { return nullptr; }
  // What the player has earned and didn't collect. It counts as collected from now on.
  virtual Rewards TakeMissedRewards() { return {}; }
  // False while nobody can tell how it ended, such as without a connection.
  virtual bool IsReadyToEnd() const { return true; }
  // False while others still decide how the event ends, such as the players of all towns together. It then
  // asks them.
  virtual bool IsResultFinal() { return true; }
  // What ends the event in place of the phase's popup, such as a ceremony; null for the popup.
  virtual Ref<AbstractQueueItem> MakeEnding(AbstractLiveOpPhase&) { return nullptr; }

  // How many things wait for the player here: prizes to take, quests that are done.
  virtual int32_t GetBreadcrumbNotifications() const { return 0; }
  // Nothing is left to do for the player.
  virtual bool IsLogicComplete() const { return true; }
  // How the event ended for the player; null when this feature doesn't tell.
  virtual Ref<AbstractLiveOpResultDto> CreateResult() const { return nullptr; }

  // Null for a feature that remembers nothing.
  virtual Ref<AbstractLiveOpFeatureDto> ToDto() const { return nullptr; }
  virtual bool IsSavedAs(const AbstractLiveOpFeatureDto&) const { return false; }
  // One that it is saved as, perhaps by an older version of it.
  virtual void FromDto(const AbstractLiveOpFeatureDto&) {}

 protected:
  // To be saved.
  void RegisterChange() { onChange.raise(*this); }

  LiveOpEvent& m_event;
  // What it hears in the name of this it hears only while it is active, and until all others have left: the
  // last score reaches everybody.
  Object m_whileActive;

 private:
  friend class FeatureProcessorWrapper;

  const Ref<AbstractLiveOpFeatureDefinition> m_definition;
};

// With the definition as what it is.
template <class Definition>
class LiveOpFeature : public AbstractLiveOpFeature {
 public:
  using AbstractLiveOpFeature::AbstractLiveOpFeature;
  Definition& definition() const {
    return static_cast<Definition&>(
        const_cast<AbstractLiveOpFeatureDefinition&>(AbstractLiveOpFeature::definition()));
  }
};

// One that remembers something, and the record for it.
template <class Feature, class Dto>
class SavedAs : public Feature {
 public:
  using Feature::Feature;

  Ref<AbstractLiveOpFeatureDto> ToDto() const override {
    const auto record = make<Dto>();
    save(*record);
    return record;
  }
  bool IsSavedAs(const AbstractLiveOpFeatureDto& record) const override {
    return &record.recordType() == &Dto::Record;
  }
  void FromDto(const AbstractLiveOpFeatureDto& record) override { load(static_cast<const Dto&>(record)); }

 protected:
  virtual void save(Dto& record) const = 0;
  virtual void load(const Dto& record) = 0;
};

}  // namespace mirrowen
