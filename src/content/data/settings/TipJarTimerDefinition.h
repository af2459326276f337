#pragma once

#include "content/data/settings/TimerDefinitions.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class RewardItem;


class TipJarTimerDefinition : public TimerDefinition {
 public:
  LocString m_name;
  LocString m_description;
  std::vector<Ref<RewardItem>> m_rewardItems;
  std::string m_noteText;
  std::string m_coinText;
  Ref<VeskAssetReferenceWrapper> m_prefab;
  Ref<VeskAssetReferenceWrapper> m_emptyIcon;
  Ref<VeskAssetReferenceWrapper> m_fullIcon;
  Ref<VeskAssetReferenceWrapper> m_hudPrefab;
  MIRROWEN_RECORD(TipJarTimerDefinition, TimerDefinition)
};

}  // namespace mirrowen
