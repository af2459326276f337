#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

enum class PlayerTraitHistoryCalculationMethod : int32_t {
  None = 0,
  Count = 1,
  Total = 2,
  Max = 3,
  MostCommon = 4
};

struct PlayerTraitHistoryEntry {
  int32_t value;
  DateTime date;  // UTC
};

// What some traits were set to, and when; the oldest first.
struct PlayerTraitHistory {
  std::map<std::string, std::vector<PlayerTraitHistoryEntry>> intHistory;

  // None for a trait without a history.
  std::optional<int32_t> GetCount(const std::string& key) const;
  std::optional<int32_t> GetSum(const std::string& key) const;
  std::optional<int32_t> GetMax(const std::string& key) const;
  // Of several, the one that came first.
  std::optional<int32_t> GetMostCommon(const std::string& key) const;
};

// The player in numbers, by which players are sorted into segments: how long they have played, what they
// spend. Some are calculated: ratios of two others, and counts or sums over the history of another.
class PlayerTraits {
 public:
  int32_t GetInt(const std::string& key) const;
  // 0 for one that is not there.
  float GetFloat(const std::string& key) const;
  void SetInt(const std::string& key, int32_t value, bool updateHistory);
  void IncrementInt(const std::string& key);
  // The history gets what was added.
  void AddInt(const std::string& key, int32_t toAdd);
  void SetFloat(const std::string& key, float value) { floatTraits[key] = value; }

  void AddRatio(std::string name, std::string numerator, std::string denominator);
  void ClearRatios() { m_ratios.clear(); }
  void UpdateRatios();

  void AddHistoryTracking(const std::string& keyCalculatedOn,
                          std::string keyCalculation,
                          PlayerTraitHistoryCalculationMethod method);
  void ClearOldHistory(int32_t daysBackToClear);
  void Clear();

  std::map<std::string, int32_t> intTraits;
  std::map<std::string, float> floatTraits;
  PlayerTraitHistory history;

 private:
  struct Ratio {
    std::string name, numerator, denominator;
  };
  struct Calculation {
    std::string keyCalculation;
    PlayerTraitHistoryCalculationMethod method;
  };
  void record(const std::string& key, int32_t value);

  std::vector<Ratio> m_ratios;
  std::map<std::string, std::vector<Calculation>> m_historyTracking;
};

}  // namespace mirrowen
