#include "ui/sound/PlaySound.h"

#include "content/data/shared/AudioDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/assets/Assets.h"
#include "engine/audio/SoundFile.h"
#include "foundation/Injection.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(PlaySound, Component, (m_soundDefinition))

void PlaySound::onStarted() {
  const SoundDefinition* definition = m_soundDefinition.value();
  if (!definition || !definition->m_sound) return;
  const Ref<Object> asset = Injection::Need<Assets>().loadNow(assetGuid(definition->m_sound));
  if (auto* sound = dynamic_cast<SoundFile*>(asset.get()))
    Injection::Need<SoundPlayer>().PlaySound(*sound, 0, 1, 1);
}

}  // namespace mirrowen
