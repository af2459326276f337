#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class DataCondition;

// A change of one row: a difference of its JSON form.
class QuickFixPatchData : public VeskItem {
 public:
  Guid m_itemGuid;
  std::string m_jsonPatch;
  MIRROWEN_RECORD(QuickFixPatchData, VeskItem)
};

// A correction of the content that the backend hands to players for whom its conditions hold: rows changed
// one by one, or by a text as VeskCSVImporter reads it.
class QuickFixConfiguration : public VeskItem {
 public:
  std::string m_id;
  std::vector<Ref<DataCondition>> m_conditions;
  std::vector<Ref<QuickFixPatchData>> m_items;
  std::string m_csvData;
  MIRROWEN_RECORD(QuickFixConfiguration, VeskItem)
};

}  // namespace mirrowen
