/*
 * Declares a common base for named audio and two kinds of it, each holding one asset reference, so
 * that a single table can list both.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

class IVeskUnion;

// Music and sounds that content names.
class AbstractAudioDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractAudioDefinition, VeskTableItem)

 protected:
  // Protected, so that outside code creates music or a sound rather than a bare base object.
  AbstractAudioDefinition() = default;
};

class MusicDefinition : public AbstractAudioDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_music;
  MIRROWEN_RECORD(MusicDefinition, AbstractAudioDefinition)
};

class SoundDefinition : public AbstractAudioDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_sound;
  MIRROWEN_RECORD(SoundDefinition, AbstractAudioDefinition)
};

extern const IVeskUnion AbstractAudioDefinitionInheritance;

}  // namespace mirrowen
