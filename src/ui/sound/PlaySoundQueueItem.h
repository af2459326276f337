#pragma once

#include "engine/audio/SoundFile.h"
#include "foundation/ExecutionQueue.h"

namespace mirrowen {

// A step that lets a sound begin, now or in a moment. The next one doesn't wait for it.
class PlaySoundQueueItem final : public AbstractQueueItem {
 public:
  PlaySoundQueueItem(SoundFile& clip, float delay) : m_clip(&clip), m_delay(delay) {}

 protected:
  void Execute() override;

 private:
  const Ref<SoundFile> m_clip;
  const float m_delay;
};

}  // namespace mirrowen
