/*
 * Keeps the traits as numbers by key and brings the calculated ones up to date. Changes that count
 * for the history pass through record, which adds an entry and at once writes the results under
 * their own keys. Ratios stay as they are until UpdateRatios. Tracking has to be added before the
 * values come in, since a trait that isn't tracked gathers no history.
 */
#include "services/PlayerTraits.h"

#include <algorithm>

#include "state/TimeUtil.h"

namespace mirrowen {

// Sums wrap around.
static int32_t add(int32_t a, int32_t b) { return int32_t(uint32_t(a) + uint32_t(b)); }

static const std::vector<PlayerTraitHistoryEntry>* find(const PlayerTraitHistory& history,
                                                        const std::string& key) {
  const auto found = history.intHistory.find(key);
  return found == history.intHistory.end() ? nullptr : &found->second;
}

std::optional<int32_t> PlayerTraitHistory::GetCount(const std::string& key) const {
  const auto* entries = find(*this, key);
  // A history that ClearOldHistory has emptied still exists and counts 0, which is not the same as
  // none.
  return entries ? std::optional(int32_t(entries->size())) : std::nullopt;
}

std::optional<int32_t> PlayerTraitHistory::GetSum(const std::string& key) const {
  const auto* entries = find(*this, key);
  if (!entries) return {};
  int32_t sum = 0;
  for (const PlayerTraitHistoryEntry& entry : *entries) sum = add(sum, entry.value);
  return sum;
}

std::optional<int32_t> PlayerTraitHistory::GetMax(const std::string& key) const {
  const auto* entries = find(*this, key);
  if (!entries) return {};
  // Starting at 0, the result is 0 for an emptied history and for one with only negative values.
  int32_t max = 0;
  for (const PlayerTraitHistoryEntry& entry : *entries) max = std::max(max, entry.value);
  return max;
}

std::optional<int32_t> PlayerTraitHistory::GetMostCommon(const std::string& key) const {
  const auto* entries = find(*this, key);
  if (!entries) return {};
  int32_t mostCommon = 0;
  int64_t most = 0;
  for (const PlayerTraitHistoryEntry& entry : *entries) {
    const int64_t count = std::count_if(
        entries->begin(), entries->end(), [&](const auto& other) { return other.value == entry.value; });
    // Only a higher count replaces the leader, so the earliest value wins a tie: 5, 3, 3, 5 gives
    // 5. Each entry is counted against all others, so the time grows with the square of the
    // length.
    if (count <= most) continue;
    most = count;
    mostCommon = entry.value;
  }
  return mostCommon;
}

int32_t PlayerTraits::GetInt(const std::string& key) const {
  const auto found = intTraits.find(key);
  return found == intTraits.end() ? 0 : found->second;
}

float PlayerTraits::GetFloat(const std::string& key) const {
  const auto found = floatTraits.find(key);
  return found == floatTraits.end() ? 0 : found->second;
}

void PlayerTraits::SetInt(const std::string& key, int32_t value, bool updateHistory) {
  intTraits[key] = value;
  if (updateHistory) record(key, value);
}

void PlayerTraits::IncrementInt(const std::string& key) {
  int32_t& value = intTraits[key];
  // Stops at the highest value, where AddInt would wrap around to the negative.
  if (value < INT32_MAX) ++value;
  // The history gets the new value and not the step: three increments from 0 record 1, 2 and 3.
  record(key, value);
}

void PlayerTraits::AddInt(const std::string& key, int32_t toAdd) {
  int32_t& value = intTraits[key];
  value = add(value, toAdd);
  record(key, toAdd);
}

void PlayerTraits::AddRatio(std::string name, std::string numerator, std::string denominator) {
  m_ratios.push_back({std::move(name), std::move(numerator), std::move(denominator)});
}

void PlayerTraits::UpdateRatios() {
  for (const Ratio& ratio : m_ratios) {
    const auto denominator = intTraits.find(ratio.denominator);
    // Without a denominator the ratio keeps what it had. One of 0 gives 0 instead of a division by
    // zero, and a missing numerator counts as 0.
    if (denominator == intTraits.end()) continue;
    floatTraits[ratio.name] =
        denominator->second ? float(GetInt(ratio.numerator)) / float(denominator->second) : 0.0f;
  }
}

void PlayerTraits::AddHistoryTracking(const std::string& keyCalculatedOn,
                                      std::string keyCalculation,
                                      PlayerTraitHistoryCalculationMethod method) {
  m_historyTracking[keyCalculatedOn].push_back({std::move(keyCalculation), method});
}

void PlayerTraits::record(const std::string& key, int32_t value) {
  const auto tracking = m_historyTracking.find(key);
  if (tracking == m_historyTracking.end()) return;
  // Added before the calculations, so that they include the new value.
  history.intHistory[key].push_back({value, TimeUtil::deviceTime()});
  for (const Calculation& calculation : tracking->second) {
    std::optional<int32_t> result;
    switch (calculation.method) {
      case PlayerTraitHistoryCalculationMethod::None:
        break;
      case PlayerTraitHistoryCalculationMethod::Count:
        result = history.GetCount(key);
        break;
      case PlayerTraitHistoryCalculationMethod::Total:
        result = history.GetSum(key);
        break;
      case PlayerTraitHistoryCalculationMethod::Max:
        result = history.GetMax(key);
        break;
      case PlayerTraitHistoryCalculationMethod::MostCommon:
        result = history.GetMostCommon(key);
        break;
    }
    // Written straight into the map and not through SetInt, so a calculated trait starts no
    // history or calculation of its own.
    if (result) intTraits[calculation.keyCalculation] = *result;
  }
}

void PlayerTraits::ClearOldHistory(int32_t daysBackToClear) {
  const DateTime now = TimeUtil::deviceTime();
  for (auto& [key, entries] : history.intHistory) {
    // With 7, an entry of 7 days goes and one of 6 stays. Traits calculated from the history keep
    // their old result until the next value is recorded.
    std::erase_if(entries, [&](const auto& entry) { return (now - entry.date).days() >= daysBackToClear; });
  }
}

// Ratios and tracking go as well, and have to be added again before they work.
void PlayerTraits::Clear() { *this = PlayerTraits(); }

}  // namespace mirrowen
