#pragma once

#include <vector>

#include "liveops/features/AbstractLiveOpFeature.h"

namespace mirrowen {

class LiveOpEventDefinition;

// The features of one event, as its content lists them: first those of the event that it is based on.
class FeatureProcessorWrapper final : public Object {
 public:
  FeatureProcessorWrapper(LiveOpEvent& event, const LiveOpEventDefinition& definition);
  ~FeatureProcessorWrapper() override;
  static bool Plays(const VeskItem& component);

  // Any of them; what it remembers has changed.
  Event<> onChange;
  Event<> onAllFeatureLogicFinished;

  const std::vector<Ref<AbstractLiveOpFeature>>& all() const { return m_processors; }
  // The one of that class and id, or null. Who names none may have the first of its class.
  template <class T>
  T* find(const LiveOpFeatureId* featureId) const {
    T* first = nullptr;
    for (const Ref<AbstractLiveOpFeature>& feature : m_processors) {
      T* wanted = dynamic_cast<T*>(feature.get());
      if (wanted && feature->FeatureId() == featureId) return wanted;
      if (!first) first = wanted;
    }
    return featureId ? nullptr : first;
  }

  void Activate();
  void Deactivate();
  void EndEvent();
  bool IsAllLogicComplete() const;
  // Of the first feature that has something to show; or null.
  Ref<AbstractQueueItem> TakePendingAction() const;
  // Of the first feature that tells; null when none does.
  Ref<AbstractLiveOpResultDto> GetResult() const;

  std::vector<Ref<AbstractLiveOpFeatureDto>> ToDto() const;
  void FromDto(const std::vector<Ref<AbstractLiveOpFeatureDto>>& records);

 private:
  void build(const LiveOpEventDefinition& definition, int32_t depth);
  void add(const AbstractLiveOpFeatureDefinition& component);
  void onLogicFinished();

  LiveOpEvent& m_event;
  const LiveOpEventDefinition& m_definition;
  std::vector<Ref<AbstractLiveOpFeature>> m_processors;
  bool m_isActive = false;
};

}  // namespace mirrowen
