/*
 * Turns raw lists of keys and texts into the one map that the game reads. The title's values, the
 * player's and an optional overwrite are kept apart as they came, and EvaluateTitleData builds the
 * map and the list of accepted keys from them anew each time. Loading, from the backend or from a
 * save, ends with that evaluation; setting an overwrite doesn't. Only the title's and the player's
 * raw values go into a save.
 */
#include "services/backend/Backend_TitleDataWrapper.h"

#include <algorithm>

#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "services/TitleDataPrefix.h"

namespace mirrowen {

using Values = Backend_TitleDataWrapper::Values;

// Gives the first match, as a pointer into the list, which holds only as long as the list isn't
// changed.
static const std::string* find(const Values& values, const std::string& key) {
  const auto found = std::ranges::find_if(values, [&](const auto& v) { return v.first == key; });
  return found == values.end() ? nullptr : &found->second;
}

// A list of pairs keeps the order of the entries, and evaluation is given the keys in that order.
static Json toJson(const Values& values) {
  Json list = Json::list();
  for (const auto& [key, value] : values) {
    Json entry = Json::object();
    entry.set("k", key);
    entry.set("v", value);
    list.add(std::move(entry));
  }
  return list;
}

static Values fromJson(const Json& list) {
  Values values;
  for (const Json& entry : list.elements()) {
    // An entry that lacks its key or its text is dropped, and the rest still loads.
    if (entry.has("k") && entry.has("v")) values.emplace_back(entry["k"].text(), entry["v"].text());
  }
  return values;
}

// The pointer leads into the map that each evaluation clears, so it mustn't be kept beyond the
// next one.
const std::string* Backend_TitleDataWrapper::GetTitleData(const std::string& key) const {
  const auto found = m_allTitleData.find(key);
  return found == m_allTitleData.end() ? nullptr : &found->second;
}

// Goes through the accepted keys rather than the map, so the family comes in the order of
// evaluation. The lookup with at relies on every accepted key having its text in the map.
Values Backend_TitleDataWrapper::TryGetRepeatedTitleData(const TitleDataPrefix& prefix) const {
  Values family;
  for (const TitleDataKey& key : m_evaluation.acceptedKeys) {
    if (const auto name = prefix.match(key.key)) family.emplace_back(*name, m_allTitleData.at(key.key));
  }
  return family;
}

// Takes effect only with the next EvaluateTitleData. Null and an empty map both end the overwrite.
void Backend_TitleDataWrapper::SetTitleDataOverwrite(const std::map<std::string, std::string>* values) {
  m_overwrite = values ? Values(values->begin(), values->end()) : Values();
}

void Backend_TitleDataWrapper::LoadRemoteTitleData(Values titleValues, Values playerValues) {
  if (!titleValues.empty()) m_titleValues = std::move(titleValues);
  if (!playerValues.empty()) m_playerValues = std::move(playerValues);
  EvaluateTitleData();
}

void Backend_TitleDataWrapper::EvaluateTitleData() {
  const Values& titleValues = m_overwrite.empty() ? m_titleValues : m_overwrite;
  std::vector<std::string> candidates;
  // Views and pointers refer to the member lists, which stay unchanged during this method. The
  // strings in candidates wouldn't do, as they move when that vector grows.
  std::map<std::string_view, const std::string*> texts;
  for (const Values* values : std::initializer_list<const Values*>{&m_playerValues, &titleValues}) {
    for (const auto& [key, text] : *values) {
      candidates.push_back(key);
      texts[key] = &text;
    }
  }
  m_evaluation = RemoteKVPDataUtil::Evaluate(candidates);
  m_allTitleData.clear();
  // An accepted key has two forms: rawKey, under which the text came, and key, under which the
  // game asks for it.
  for (const TitleDataKey& key : m_evaluation.acceptedKeys) m_allTitleData[key.key] = *texts.at(key.rawKey);
  // Needed only with an overwrite, which has taken the place of the title's values as a whole.
  if (!m_overwrite.empty()) keepGlobalVariables();
}

// Without these, a test environment could not be left again.
void Backend_TitleDataWrapper::keepGlobalVariables() {
  std::vector<std::string> candidates;
  for (const auto& value : m_titleValues) candidates.push_back(value.first);
  // The title's own values are evaluated by themselves here, so that their raw keys can be looked
  // up in m_titleValues.
  for (const TitleDataKey& key : RemoteKVPDataUtil::Evaluate(candidates).acceptedKeys) {
    if (key.key != TitleDataVariable::Environment_List && key.key != TitleDataVariable::RejectionRules)
      continue;
    // Nothing is replaced: an overwrite with rejection rules of its own keeps them. The key joins
    // the accepted ones only if its text went in, which keeps list and map in step.
    if (m_allTitleData.emplace(key.key, *find(m_titleValues, key.rawKey)).second) {
      m_evaluation.acceptedKeys.push_back(key);
    }
  }
}

// The overwrite is left out, so it ends with the run.
std::string Backend_TitleDataWrapper::toSaveText() const {
  Json save = Json::object();
  save.set("titleValues", toJson(m_titleValues));
  save.set("playerValues", toJson(m_playerValues));
  return save.write();
}

void Backend_TitleDataWrapper::LoadFromSave(const std::string& text) {
  if (MoravelStringUtil::IsBlank(text)) return;
  try {
    // A text that can't be parsed throws before either list is touched; the evaluation below then
    // works with what was there.
    const Json save = Json::parse(text);
    m_titleValues = fromJson(save["titleValues"]);
    m_playerValues = fromJson(save["playerValues"]);
  } catch (const std::exception& e) {
    Log::Exception("The title data of the last run can't be read.", e);
  }
  EvaluateTitleData();
}

}  // namespace mirrowen
