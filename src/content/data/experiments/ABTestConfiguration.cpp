/*
 * Finds tests and variants by id, lays a server's weights over those of a test, and turns such an
 * overwrite into JSON and back. Ids are used for lookups, but an overwrite knows variants just by
 * their place in m_variantList, so GetVariantIndex links the two and the order of that list
 * matters. The field lists leave out the overwrites, and the unions name the concrete kinds behind
 * lists of a base class.
 */
#include "content/data/experiments/ABTestConfiguration.h"

#include <algorithm>

#include "content/data/conditions/DataCondition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// A static string, because GetVariantId returns a reference that must outlive the call.
const std::string ABTestControlVariantConfiguration::c_controlVariantId = "control";

MIRROWEN_FIELDS(ABTestVariantReRollSettings, FIELD(0, m_rollWeights))

MIRROWEN_FIELDS(ABTestAbstractVariantConfiguration,
                FIELD(0, m_weight),
                FIELD(1, m_conditions).of(DataConditionInheritance),
                FIELD(3, m_trackingStartConditions).of(DataConditionInheritance),
                FIELD(5, m_reRollSetting))

MIRROWEN_FIELDS(ABTestControlVariantConfiguration)

MIRROWEN_FIELDS(experiments::ABTestVariantConfiguration, FIELD(1, m_variantId))

MIRROWEN_UNION(ABTestAbstractVariantConfigurationInheritance,
               {&ABTestAbstractVariantConfiguration::Record, 0},
               {&ABTestControlVariantConfiguration::Record, 1},
               {&experiments::ABTestVariantConfiguration::Record, 2})

MIRROWEN_FIELDS(ABTestConfiguration,
                FIELD(0, m_testId),
                FIELD(1, m_enabled),
                FIELD(2, m_assignment),
                FIELD(3, m_variantList).of(ABTestAbstractVariantConfigurationInheritance),
                FIELD(5, m_startConditions).of(DataConditionInheritance),
                FIELD(7, m_endConditions).of(DataConditionInheritance),
                FIELD(9, m_trackingStartConditions).of(DataConditionInheritance),
                FIELD(11, m_revision))

MIRROWEN_FIELDS(ABTestManagerConfiguration, FIELD(0, m_testList))

ABTestConfiguration* ABTestManagerConfiguration::GetTest(std::string_view id) const {
  // Empty entries are passed over; of two tests with the same id the first is found.
  const auto found =
      std::ranges::find_if(m_testList, [&](const auto& test) { return test && test->m_testId == id; });
  return found == m_testList.end() ? nullptr : found->get();
}

// Empty entries don't match but still count as places: in a list of control, null and "b", "b" is
// at 2.
int32_t ABTestConfiguration::GetVariantIndex(std::string_view id) const {
  const auto found = std::ranges::find_if(
      m_variantList, [&](const auto& variant) { return variant && variant->GetVariantId() == id; });
  return found == m_variantList.end() ? -1 : int32_t(found - m_variantList.begin());
}

ABTestAbstractVariantConfiguration* ABTestConfiguration::GetVariantById(std::string_view id) const {
  const int32_t index = GetVariantIndex(id);
  return index < 0 ? nullptr : m_variantList[size_t(index)].get();
}

// Pairs weights and variants by place and stops at the shorter list, so surplus weights have no
// effect. An empty variant uses up its weight without shifting the others.
void ABTestConfiguration::SetServerOverwrite(ABTestServerOverwrite changes) {
  for (size_t i = 0; i < std::min(m_variantList.size(), changes.variants.size()); ++i) {
    if (m_variantList[i]) m_variantList[i]->overwrite = changes.variants[i];
  }
  // Comes last, because the loop still reads the weights that are moved away here.
  overwrite = std::move(changes);
}

// The result points into the overwrite, so it is no longer valid after the next
// SetServerOverwrite.
const ABTestServerRerollConfig* ABTestConfiguration::GetReRollConfig(std::string_view variantId) const {
  const int32_t index = GetVariantIndex(variantId);
  if (!overwrite || index < 0) return nullptr;
  // The id of a re-roll is a variant's place: for the variant at 1 this finds the entry with id 1,
  // wherever that stands in the list.
  const auto found = std::ranges::find(overwrite->reRolls, index, &ABTestServerRerollConfig::id);
  return found == overwrite->reRolls.end() ? nullptr : &*found;
}

// ---- What the server says

ABTestServerOverwrite ABTestServerOverwrite::FromTestConfiguration(const ABTestConfiguration& test) {
  ABTestServerOverwrite same{test.m_revision, {}, {}};
  for (size_t i = 0; i < test.m_variantList.size(); ++i) {
    const auto& variant = test.m_variantList[i];
    // An empty variant gets weight 0 to keep the places in step. m_weight is read directly, as
    // GetWeight would return an earlier overwrite.
    same.variants.push_back({variant ? variant->m_weight : 0});
    // Variants without re-roll weights get no entry, so reRolls can be shorter than variants and
    // needs the id: if only the third variant has weights, the single entry has id 2.
    if (!variant || !variant->m_reRollSetting || variant->m_reRollSetting->m_rollWeights.empty()) continue;
    ABTestServerRerollConfig& reRoll = same.reRolls.emplace_back();
    reRoll.id = int32_t(i);
    for (const int32_t weight : variant->m_reRollSetting->m_rollWeights) reRoll.variants.push_back({weight});
  }
  return same;
}

static std::vector<ABTestServerVariantOverwrite> readWeights(const Json& list) {
  std::vector<ABTestServerVariantOverwrite> weights;
  for (const Json& variant : list.elements()) weights.push_back({int32_t(variant["w"].integer())});
  return weights;
}

static Json writeWeights(const std::vector<ABTestServerVariantOverwrite>& weights) {
  // Begins as a list, so that no weights are written as an empty list and not as null.
  Json list = Json::list();
  for (const ABTestServerVariantOverwrite& variant : weights) {
    Json entry;
    entry.set("w", variant.weight);
    list.add(std::move(entry));
  }
  return list;
}

// Takes the same keys that toJson writes: r for the revision, v for weights, rr for re-rolls.
ABTestServerOverwrite ABTestServerOverwrite::read(const Json& json) {
  ABTestServerOverwrite changes{int32_t(json["r"].integer()), readWeights(json["v"]), {}};
  for (const Json& reRoll : json["rr"].elements())
    changes.reRolls.push_back({int32_t(reRoll["id"].integer()), readWeights(reRoll["v"])});
  return changes;
}

Json ABTestServerOverwrite::toJson() const {
  Json lists;  // none is null
  for (const ABTestServerRerollConfig& reRoll : reRolls) {
    Json entry;
    entry.set("id", reRoll.id);
    entry.set("v", writeWeights(reRoll.variants));
    lists.add(std::move(entry));
  }
  Json json;
  json.set("r", revision);
  json.set("v", writeWeights(variants));
  json.set("rr", std::move(lists));
  return json;
}

}  // namespace mirrowen
