/*
 * Plays sounds for scene objects: one component when it starts, by way of the content's definition
 * and SoundPlayer, the other when an animator enters a named state, straight through Audio.
 */
#include "ui/sound/PlaySound.h"

#include "content/data/shared/AudioDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/audio/SoundFile.h"
#include "foundation/Injection.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(PlaySound, Component, (m_soundDefinition))
COMPONENT_TYPE(SoundTriggerAnimatorBehaviour, Component, (m_state, m_sound, m_unique))

void PlaySound::onStarted() {
  const SoundDefinition* definition = m_soundDefinition.value();
  // A reference that leads nowhere, or a definition without a sound, leaves the object silent.
  if (!definition || !definition->m_sound) return;
  const Ref<Object> asset = Injection::Need<Assets>().loadNow(assetGuid(definition->m_sound));
  // The cast gives null for a missing asset as well as for one of another kind.
  if (auto* sound = dynamic_cast<SoundFile*>(asset.get()))
    Injection::Need<SoundPlayer>().PlaySound(*sound, 0, 1, 1);
}

void SoundTriggerAnimatorBehaviour::animatorEntered(const AnimatorState& state) {
  if (state.m_name != m_state) return;
  if (!m_unique || !Audio::current().isPlaying(m_sound)) Audio::current().play(m_sound);
}

}  // namespace mirrowen
