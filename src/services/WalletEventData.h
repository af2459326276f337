#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/Json.h"
#include "engine/TimeText.h"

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
  // Until then the player has something without end; the latest counts.
  void AddTimer(const std::string& id, engine::DateTime until) {
    for (auto& [name, end] : m_timers) {
      if (name == id) {
        end = std::max(end, until);
        return;
      }
    }
    m_timers.emplace_back(id, until);
  }

  engine::Json toJson() const {
    engine::Json list = engine::Json::list();
    for (const auto& [id, count] : m_items) {
      engine::Json item = engine::Json::object();
      item.set("id", id);
      item.set("count", count);
      list.add(std::move(item));
    }
    for (const auto& [id, until] : m_timers) {
      engine::Json item = engine::Json::object();
      item.set("id", id);
      item.set("timer", engine::toIsoText(until));
      list.add(std::move(item));
    }
    return list;
  }

 private:
  std::vector<std::pair<std::string, int32_t>> m_items;
  std::vector<std::pair<std::string, engine::DateTime>> m_timers;
};

}  // namespace mirrowen
