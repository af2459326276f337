#pragma once

#include <optional>

#include "content/framework/VeskItem.h"
#include "engine/Json.h"

// A model of A/B tests whose weights a server may overwrite. Its formats are a promise; the tests that the
// game runs are those of the settings.

namespace mirrowen {

class DataCondition;

enum class ABTestAssignment : int32_t {
  Client = 0,
  TitleDataRequirement = 1,
};

class ABTestConfiguration;

// What a server says instead, by the places of the variants in their test:
//
//   { "r": 3, "v": [ { "w": 1 }, { "w": 3 } ], "rr": [ { "id": 1, "v": [ { "w": 5 } ] } ] }
struct ABTestServerVariantOverwrite {
  int32_t weight = 0;
};
struct ABTestServerRerollConfig {
  int32_t id = 0;  // the variant's place
  std::vector<ABTestServerVariantOverwrite> variants;
};
struct ABTestServerOverwrite {
  int32_t revision = 0;
  std::vector<ABTestServerVariantOverwrite> variants;
  std::vector<ABTestServerRerollConfig> reRolls;

  // Says again what the test says itself.
  static ABTestServerOverwrite FromTestConfiguration(const ABTestConfiguration& test);
  static ABTestServerOverwrite read(const Json& json);
  Json toJson() const;
};

class ABTestVariantReRollSettings : public VeskItem {
 public:
  std::vector<int32_t> m_rollWeights;
  MIRROWEN_RECORD(ABTestVariantReRollSettings, VeskItem)
};

class ABTestAbstractVariantConfiguration : public VeskItem {
 public:
  virtual const std::string& GetVariantId() const = 0;
  int32_t GetWeight() const { return overwrite ? overwrite->weight : m_weight; }
  // Not stored.
  std::optional<ABTestServerVariantOverwrite> overwrite;

  int32_t m_weight = 0;
  std::vector<Ref<DataCondition>> m_conditions;
  std::vector<Ref<DataCondition>> m_trackingStartConditions;
  Ref<ABTestVariantReRollSettings> m_reRollSetting;
  MIRROWEN_RECORD(ABTestAbstractVariantConfiguration, VeskItem)

 protected:
  ABTestAbstractVariantConfiguration() = default;
};

class ABTestControlVariantConfiguration : public ABTestAbstractVariantConfiguration {
 public:
  static const std::string c_controlVariantId;
  const std::string& GetVariantId() const override { return c_controlVariantId; }
  MIRROWEN_RECORD(ABTestControlVariantConfiguration, ABTestAbstractVariantConfiguration)
};

namespace experiments {

class ABTestVariantConfiguration : public ABTestAbstractVariantConfiguration {
 public:
  const std::string& GetVariantId() const override { return m_variantId; }

  std::string m_variantId;
  MIRROWEN_RECORD(ABTestVariantConfiguration, ABTestAbstractVariantConfiguration)
};

}  // namespace experiments

extern const IVeskUnion ABTestAbstractVariantConfigurationInheritance;

class ABTestConfiguration : public VeskItem {
 public:
  // Those variants keep their weight for which it has none.
  void SetServerOverwrite(ABTestServerOverwrite changes);
  // -1 and null for one that it doesn't have.
  int32_t GetVariantIndex(std::string_view id) const;
  ABTestAbstractVariantConfiguration* GetVariantById(std::string_view id) const;
  // Of what the server said last; 0 when it said nothing.
  int32_t GetRevision() const { return overwrite ? overwrite->revision : 0; }
  const ABTestServerRerollConfig* GetReRollConfig(std::string_view variantId) const;
  // Not stored.
  std::optional<ABTestServerOverwrite> overwrite;
  std::string resolvedVariant;

  std::string m_testId;
  bool m_enabled = false;
  ABTestAssignment m_assignment = ABTestAssignment::Client;
  std::vector<Ref<ABTestAbstractVariantConfiguration>> m_variantList;
  std::vector<Ref<DataCondition>> m_startConditions;
  std::vector<Ref<DataCondition>> m_endConditions;
  std::vector<Ref<DataCondition>> m_trackingStartConditions;
  int32_t m_revision = 0;
  MIRROWEN_RECORD(ABTestConfiguration, VeskItem)
};

class ABTestManagerConfiguration : public VeskItem {
 public:
  ABTestConfiguration* GetTest(std::string_view id) const;

  std::vector<Ref<ABTestConfiguration>> m_testList;
  MIRROWEN_RECORD(ABTestManagerConfiguration, VeskItem)
};

}  // namespace mirrowen
