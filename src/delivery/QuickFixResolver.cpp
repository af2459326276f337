/*
 * Fetches the corrections from title data and applies those whose conditions hold to the loaded
 * content, each caught and logged by itself so that one failure doesn't stop the rest. Around
 * this, BeginTrial and EndTrial count in the preferences how often the game started with the same
 * corrections without getting through. LoadAndResolve doesn't look at that count: its caller has
 * to heed the answer of BeginTrial.
 */
#include "delivery/QuickFixResolver.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/CSVMatrix.h"
#include "content/VeskCSVImporter.h"
#include "content/data/settings/QuickFixConfiguration.h"
#include "content/framework/VeskJson.h"
#include "delivery/ContentPatch.h"
#include "engine/Hash.h"
#include "engine/Preferences.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "services/ITitleDataService.h"
#include "services/TitleDataPrefix.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

static std::vector<std::pair<std::string, std::string>> corrections() {
  return Injection::Need<ITitleDataProvider>().TryGetRepeatedTitleData(TitleDataPrefix("quickFix"));
}

static constexpr const char* trialKey = "CorrectionsOnTrial";
static constexpr const char* startsKey = "CorrectionsOnTrialStarts";
static constexpr int64_t leftOut = 3;

// The first start with new corrections stores 1. Without EndTrial the second stores 2, and the
// third reaches 3 and returns false, as do later ones. Any change in a name or text gives another
// id, and the count begins again at 1.
bool QuickFixResolver::BeginTrial() {
  std::string all;
  for (const auto& [name, text] : corrections()) all += name + "=" + text + "\n";
  if (all.empty()) return true;
  Preferences& preferences = Injection::Need<Preferences>();
  const std::string id = guidOfPath(all).toString();
  const int64_t starts = preferences.getText(trialKey) == id ? preferences.getInt(startsKey) + 1 : 1;
  preferences.setText(trialKey, id);
  preferences.setInt(startsKey, std::min(starts, leftOut));
  // Written out before anything is applied, or a start that ends in a crash would not be counted.
  preferences.save();
  if (starts >= leftOut) Log::Error("The content's corrections are left out, since the game ended with them");
  return starts < leftOut;
}

void QuickFixResolver::EndTrial() {
  Preferences& preferences = Injection::Need<Preferences>();
  const int64_t starts = preferences.getInt(startsKey);
  // At 3 the count stays: a start that went well without the corrections says nothing for them.
  if (starts == 0 || starts >= leftOut) return;
  preferences.setInt(startsKey, 0);
  preferences.save();
}

// Corrections take effect in turn, so a later one for the same row builds on what an earlier one
// left.
void QuickFixResolver::LoadAndResolve() {
  for (const auto& [name, text] : corrections()) {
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

// The CSV goes in before the patches, which therefore change the rows as it left them. If the
// import throws, the patches are still tried.
void QuickFixResolver::apply(const std::string& key, const QuickFixConfiguration& fix) {
  const std::string origin = "QuickFix titleData key=" + key + " id=" + fix.m_id;
  if (MoravelStringUtil::IsBlank(fix.m_csvData) && fix.m_items.empty()) return;
  try {
    if (!MoravelStringUtil::IsBlank(fix.m_csvData))
      VeskCSVImporter::Import(CSVMatrix::FromString(fix.m_csvData), m_content.registry());
  } catch (const std::exception& error) {
    Log::Exception("Exception caught applying QuickFix CSV patch. " + origin, error);
  }
  for (const Ref<QuickFixPatchData>& item : fix.m_items) {
    if (item) patch(*item, origin);
  }
  // Once for the whole correction, as patchContent leaves it to its caller.
  m_content.registry().PropagateRegistry();
}

// A row that is not found or a patch that is refused costs only this item; the others of the
// correction go on.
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
