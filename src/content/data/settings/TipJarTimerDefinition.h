#pragma once

#include "content/data/settings/TimerDefinitions.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class RewardItem;

// The tip jar of a tutorial. Only its duration is in use; the tip jar itself has content of its own.
class TipJarTimerDefinition : public TimerDefinition, public IUniqueTimer {
 public:
  TimerOverwriteMode overwrite() const override { return TimerOverwriteMode::Overwrite; }

  LocString m_name;
  LocString m_description;
  std::string m_coinText;
  std::vector<Ref<RewardItem>> m_rewardItems;
  std::string m_noteText;
  Ref<VeskAssetReferenceWrapper> m_prefab;
  Ref<VeskAssetReferenceWrapper> m_hudPrefab;
  Ref<VeskAssetReferenceWrapper> m_emptyIcon;
  Ref<VeskAssetReferenceWrapper> m_fullIcon;
  MIRROWEN_RECORD(TipJarTimerDefinition, TimerDefinition)
};

}  // namespace mirrowen
