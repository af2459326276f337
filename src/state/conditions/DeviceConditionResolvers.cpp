/*
 * Answers conditions about the program's version, its language and the device it runs on. Those
 * that look at the hardware fetch the Device at each question and don't hold while there is none.
 * Name and model go through anyMatches, which splits a list from content and leaves the comparing
 * of each part to ResolveStringMatch. Conditions about another platform have fixed answers.
 */
#include "content/data/conditions/DeviceConditions.h"
#include "content/data/localisation/ILocalisation.h"
#include "engine/Device.h"
#include "engine/Unicode.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "state/conditions/ConditionComparisonUtil.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

static const Device* device() { return Injection::Get<Device>(); }

// Case counts here; a caller who doesn't want that lowers both sides first. An empty part matches
// every text, except with Exact, where the text must be empty too.
static bool ResolveStringMatch(StringMatchMethod method, std::string_view part, std::string_view text) {
  switch (method) {
    case StringMatchMethod::Exact:
      return text == part;
    case StringMatchMethod::Substring:
      return text.find(part) != text.npos;
    case StringMatchMethod::StartsWith:
      return text.starts_with(part);
    case StringMatchMethod::EndsWith:
      return text.ends_with(part);
  }
  return false;
}

// Whether one of the parts between ";" matches the text. An empty part is one too, but an empty list has
// none.
static bool anyMatches(StringMatchMethod method, std::string_view parts, std::string_view text) {
  // Without this an empty list would be tried as one empty part, and Substring would then match
  // any device.
  if (parts.empty()) return false;
  while (true) {
    const size_t end = parts.find(';');
    // When no ";" is left, end is npos and substr takes all the rest. "ab;cd" tries "ab", drops
    // three characters, tries "cd" and stops. "ab;" ends with an empty part.
    if (ResolveStringMatch(method, parts.substr(0, end), text)) return true;
    if (end == parts.npos) return false;
    parts.remove_prefix(end + 1);
  }
}

static bool isLanguage(const ChangedLanguageCondition& condition) {
  const ILocalisation* localisation = Injection::Get<ILocalisation>();
  std::string code = localisation ? localisation->GetSelectedLanguageCode() : "";
  // Covers both a missing localisation and one that has no language selected.
  if (code.empty()) code = "en";
  const bool comparison =
      ConditionComparisonUtil::ResolveVersion(condition.m_compare, code, condition.m_languageCode);
  Log::Message("LANGUAGE::ChangedLanguageCondition:: " + code + " | " + condition.m_languageCode + " | " +
               (comparison ? "True" : "False"));
  return code == condition.m_languageCode;
}

void addDeviceConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<AppVersionCondition>([](const AppVersionCondition& condition) {
    return ConditionComparisonUtil::ResolveVersion(
        condition.m_compare, MIRROWEN_VERSION, condition.m_version);
  });
  // Nobody has to be asked on the devices that the game is made for.
  resolver.AddResolver<AttTrackingStatusCondition>([](const AttTrackingStatusCondition& condition) {
    return condition.m_logic == AttTrackingLogic::Determined;
  });
  resolver.AddResolver<ChangedLanguageCondition>(isLanguage);

  resolver.AddResolver<AndroidCondition>([](const AndroidCondition&) { return true; });
  // A fixed no is still registered: a kind without an answer would be left out of its list, while
  // this one makes a list with All fail.
  resolver.AddResolver<iOSCondition>([](const iOSCondition&) { return false; });
  resolver.AddResolver<iOSDeviceGenerationCondition>(
      [](const iOSDeviceGenerationCondition&) { return false; });

  resolver.AddResolver<DeviceNameCondition>([](const DeviceNameCondition& condition) {
    // The name must match in full and in case, unlike the model below.
    return device() && anyMatches(StringMatchMethod::Exact, condition.m_deviceName, device()->name);
  });
  resolver.AddResolver<DeviceModelCondition>([](const DeviceModelCondition& condition) {
    // Both sides are lowered, so content may write models in any case. The method comes from
    // content and applies to every part of the list.
    return device() &&
           anyMatches(condition.m_matchMethod, lowerCase(condition.m_modelName), lowerCase(device()->model));
  });
  resolver.AddResolver<DeviceSystemMemoryCondition>([](const DeviceSystemMemoryCondition& condition) {
    return device() && ConditionComparisonUtil::ResolveInt(
                           condition.m_compareMethod, condition.m_systemMemoryMB, device()->systemMemoryMB);
  });
  // Compared with empty insets, so a single covered edge is enough.
  resolver.AddResolver<ScreenHasSafeAreaCondition>(
      [](const ScreenHasSafeAreaCondition&) { return device() && device()->coveredEdges != Insets(); });
}

}  // namespace mirrowen
