#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DataCondition;
class InPlaceLocalisableText;
class InboxIconDefinition;
class RewardItem;


class InboxMessageDefinition : public VeskItem {
 public:
  VeskItemReference<InboxIconDefinition> m_icon;
  Ref<InPlaceLocalisableText> m_titleText;
  std::string m_sender;
  Ref<VeskAssetReferenceWrapper> m_headerImageUrl;
  Ref<InPlaceLocalisableText> m_bodyText;
  LocString m_buttonLocString;
  std::string m_buttonActionUrl;
  DateTime m_sentDate;  // DRAFT absent: always written; absent reads as the minimum date
  std::vector<Ref<RewardItem>> m_gifts;
  std::vector<Ref<DataCondition>> m_targetingConditions;
  DateTime m_maxReceptionDate;  // DRAFT absent: always written; absent reads as the minimum date
  MIRROWEN_RECORD(InboxMessageDefinition, VeskItem)
};

}  // namespace mirrowen
