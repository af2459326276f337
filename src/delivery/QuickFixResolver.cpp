#include "delivery/QuickFixResolver.h"

#include "content/CMSService.h"
#include "content/CSVMatrix.h"
#include "content/VeskCSVImporter.h"
#include "content/data/settings/QuickFixConfiguration.h"
#include "content/framework/VeskJson.h"
#include "delivery/ContentPatch.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "services/ITitleDataService.h"
#include "services/TitleDataPrefix.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

void QuickFixResolver::LoadAndResolve() {
  const auto& titleData = Injection::Need<ITitleDataProvider>();
  for (const auto& [name, text] : titleData.TryGetRepeatedTitleData(TitleDataPrefix("quickFix"))) {
    const std::string key = "quickFix:" + name;
    try {
      if (MoravelStringUtil::IsBlank(text)) continue;
      const Ref<QuickFixConfiguration> fix = make<QuickFixConfiguration>();
      VeskJson::Read(*fix, text);
      CMSService::SharedRegistry().PropagateRegistry(*fix);  // its conditions name rows
      if (DataConditionalResolver::Instance().Resolve(fix->m_conditions, ResolveLogic::All)) apply(key, *fix);
    } catch (const std::exception& error) {
      Log::Exception("Caught an exception while trying to apply QuickFix patch with id=" + key, error);
    }
  }
}

void QuickFixResolver::apply(const std::string& key, const QuickFixConfiguration& fix) {
  const std::string origin = "QuickFix titleData key=" + key + " id=" + fix.m_id;
  if (MoravelStringUtil::IsBlank(fix.m_csvData) && fix.m_items.empty()) return;
  try {
    if (!MoravelStringUtil::IsBlank(fix.m_csvData))
      VeskCSVImporter::Import(CSVMatrix::FromString(fix.m_csvData), m_content);
  } catch (const std::exception& error) {
    Log::Exception("Exception caught applying QuickFix CSV patch. " + origin, error);
  }
  for (const Ref<QuickFixPatchData>& item : fix.m_items) {
    if (item) patch(*item, origin);
  }
  m_content.registry().PropagateRegistry();
}

void QuickFixResolver::patch(const QuickFixPatchData& patch, const std::string& origin) {
  const std::string guid = patch.m_itemGuid.toString();
  VeskIdentifiedItem* const row = m_content.registry().GetItem(patch.m_itemGuid);
  if (!row) {
    Log::Error("Applying QuickFix to item: " + guid + " failed. Item not found. " + origin);
    return;
  }
  try {
    patchContent(*row, patch.m_jsonPatch);
  } catch (const std::exception& error) {
    Log::Exception(
        "Exception caught applying QuickFix patch for item " + row->id() + ":" + guid + ". " + origin, error);
  }
}

}  // namespace mirrowen
