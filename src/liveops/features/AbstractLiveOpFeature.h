#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "engine/Event.h"

namespace mirrowen {

class AbstractLiveOpFeatureDto;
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

  // Nothing is left to do for the player.
  virtual bool IsLogicComplete() const { return true; }
  // How the event ended for the player; null when this feature doesn't tell.
  virtual Ref<AbstractLiveOpResultDto> CreateResult() const { return nullptr; }

  // Null for a feature that remembers nothing.
  virtual Ref<AbstractLiveOpFeatureDto> ToDto() const { return nullptr; }
  // One that ToDto made, of this feature or of an older version of it.
  virtual void FromDto(const AbstractLiveOpFeatureDto&) {}

 protected:
  // To be saved.
  void RegisterChange() { onChange.raise(*this); }

  LiveOpEvent& m_event;

 private:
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

}  // namespace mirrowen
