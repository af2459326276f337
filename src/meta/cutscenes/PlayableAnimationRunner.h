#pragma once

#include "foundation/ExecutionQueue.h"

namespace mirrowen {

class PlayableAnimationDefinition;
class TimelineAnimationDefinition;

// Plays the timeline of something that stands in town. It is over at once when there is none.
class TimelineAnimator final : public AbstractQueueItem {
 public:
  explicit TimelineAnimator(const TimelineAnimationDefinition& definition);
  ~TimelineAnimator() override;

 private:
  void Execute() override;
  void OnCancel() override;

  const Ref<const TimelineAnimationDefinition> m_definition;
  Weak<PlayableDirector> m_playableDirector;
};

// Plays whatever a feature tells its story by: a cutscene, or the timeline of something in town.
class PlayableAnimationRunner final : public AbstractQueueItem {
 public:
  explicit PlayableAnimationRunner(PlayableAnimationDefinition& definition);
  ~PlayableAnimationRunner() override;

 private:
  void Execute() override;
  void OnCancel() override;

  Ref<AbstractQueueItem> m_animation;
};

}  // namespace mirrowen
