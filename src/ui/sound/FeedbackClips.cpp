/*
 * Passes the start of a timeline clip on to the audio or to the haptics; neither clip does
 * anything when it ends.
 */
#include "ui/sound/FeedbackClips.h"

#include "engine/ComponentType.h"
#include "engine/audio/Audio.h"
#include "foundation/Injection.h"
#include "ui/sound/HapticsController.h"

namespace mirrowen {

COMPONENT_TYPE(SoundClip, TimelineClip, (m_sound, m_pitch, m_unique))
COMPONENT_TYPE(HapticClip, TimelineClip, (m_feature))

void SoundClip::clipStarted() {
  if (!m_unique || !Audio::current().isPlaying(m_sound)) Audio::current().play(m_sound, m_pitch);
}

void HapticClip::clipStarted() {
  // Without a controller the clip passes silently.
  if (const auto* haptics = Injection::Get<HapticsController>()) haptics->TriggerHaptic(m_feature);
}

}  // namespace mirrowen
