#pragma once

#include <typeindex>
#include <unordered_map>
#include <vector>

#include "foundation/Log.h"
#include "services/AnalyticsEventData.h"

namespace mirrowen {

// Keeps events that were sent, for the next ones of their class: some happen with every tap. Classes that
// nobody has initialised are made anew each time.
class AnalyticsEventPools {
 public:
  template <class T>
  void Initialize(size_t initialCapacity) {
    const auto [pool, isNew] = m_poolsMap.try_emplace(typeid(T));
    if (!isNew) {
      Log::Error("Pool for analytics event " + std::string(T().eventName()) + " already initialized.");
      return;
    }
    for (; initialCapacity > 0; --initialCapacity) pool->second.push_back(make<T>());
  }

  template <class T>
  Ref<T> Get() {
    const auto pool = m_poolsMap.find(typeid(T));
    if (pool == m_poolsMap.end() || pool->second.empty()) return make<T>();
    const Ref<AnalyticsEventData> event = std::move(pool->second.back());
    pool->second.pop_back();
    return Ref<T>(static_cast<T*>(event.get()));
  }

  // As good as new from here on.
  template <class T>
  void Push(const Ref<T>& event) {
    const auto pool = m_poolsMap.find(typeid(T));
    if (pool == m_poolsMap.end()) return;
    *event = T();
    pool->second.push_back(event);
  }

 private:
  std::unordered_map<std::type_index, std::vector<Ref<AnalyticsEventData>>> m_poolsMap;
};

}  // namespace mirrowen
