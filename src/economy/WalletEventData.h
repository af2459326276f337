#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace mirrowen {

// What a grant gave or a player has, for analytics: counts by the names of currencies, items, cards and
// packs, in the order in which they came.
class WalletEventData {
 public:
  void Add(const std::string& id, int32_t count) {
    for (auto& [name, sum] : m_items) {
      if (name == id) {
        sum += count;
        return;
      }
    }
    m_items.emplace_back(id, count);
  }
  const std::vector<std::pair<std::string, int32_t>>& Items() const { return m_items; }

 private:
  std::vector<std::pair<std::string, int32_t>> m_items;
};

}  // namespace mirrowen
