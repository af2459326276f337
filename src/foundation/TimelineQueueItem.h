#pragma once

#include "foundation/ExecutionQueue.h"

namespace mirrowen {

// Plays a timeline and ends with it. Without one it ends at once.
class TimelineQueueItem : public AbstractQueueItem {
 public:
  explicit TimelineQueueItem(PlayableDirector* director = nullptr);

  // Shows at once what the timeline would leave behind.
  bool Skip() override;

 protected:
  void Execute() override;
  void OnComplete() override;

  Weak<PlayableDirector> playableDirector;
};

}  // namespace mirrowen
