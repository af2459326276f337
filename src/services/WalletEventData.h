#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/Json.h"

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

  engine::Json toJson() const {
    engine::Json list = engine::Json::list();
    for (const auto& [id, count] : m_items) {
      engine::Json item = engine::Json::object();
      item.set("id", id);
      item.set("count", count);
      list.add(std::move(item));
    }
    return list;
  }

 private:
  std::vector<std::pair<std::string, int32_t>> m_items;
};

}  // namespace mirrowen
