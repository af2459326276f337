#pragma once

#include "content/data/localisation/InPlaceLocalisableText.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/Time.h"

namespace mirrowen {

class DataCondition;
class InboxIconDefinition;
class RewardItem;

// A letter to the player. The backend delivers each as a text of its own, to one player or to all that the
// conditions are true for.
class InboxMessageDefinition : public VeskItem {
 public:
  VeskItemReference<InboxIconDefinition> m_icon;
  Ref<InPlaceLocalisableText> m_titleText;
  std::string m_sender;
  DateTime m_sentDate;
  Ref<VeskAssetUrl> m_headerImageUrl;
  Ref<InPlaceLocalisableText> m_bodyText;
  LocString m_buttonLocString;
  std::string m_buttonActionUrl;
  std::vector<Ref<RewardItem>> m_gifts;
  std::vector<Ref<DataCondition>> m_targetingConditions;
  DateTime m_maxReceptionDate;
  MIRROWEN_RECORD(InboxMessageDefinition, VeskItem)
};

}  // namespace mirrowen
