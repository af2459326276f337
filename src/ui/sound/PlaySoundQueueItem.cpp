/*
 * Hands the clip to SoundPlayer and ends at once, whatever the delay.
 */
#include "ui/sound/PlaySoundQueueItem.h"

#include "foundation/Injection.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

void PlaySoundQueueItem::Execute() {
  Injection::Need<SoundPlayer>().PlaySound(*m_clip, m_delay, 1, 1);
  End();
}

}  // namespace mirrowen
