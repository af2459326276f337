#pragma once

#include <algorithm>
#include <vector>

namespace mirrowen {

// A set that lists its members in an order that chance relies on: who draws an empty cell draws a number, and
// the number means a place in this list. A new member takes the place that was left last, or else the next at
// the end; once a set is empty it begins anew.
template <class T>
class SlotSet {
 public:
  size_t size() const { return m_slots.size() - m_vacated.size(); }
  bool contains(const T* member) const { return std::ranges::find(m_slots, member) != m_slots.end(); }

  // False when it is a member already.
  bool insert(T* member) {
    if (contains(member)) return false;
    if (m_vacated.empty()) {
      m_slots.push_back(member);
    } else {
      m_slots[m_vacated.back()] = member;
      m_vacated.pop_back();
    }
    return true;
  }
  // False when it was none.
  bool erase(const T* member) {
    const auto found = std::ranges::find(m_slots, member);
    if (!member || found == m_slots.end()) return false;
    *found = nullptr;
    m_vacated.push_back(size_t(found - m_slots.begin()));
    if (m_vacated.size() == m_slots.size()) {
      m_slots.clear();
      m_vacated.clear();
    }
    return true;
  }
  std::vector<T*> members() const {
    std::vector<T*> members;
    members.reserve(size());
    std::ranges::copy_if(
        m_slots, std::back_inserter(members), [](const T* member) { return member != nullptr; });
    return members;
  }

 private:
  std::vector<T*> m_slots;  // null where a member has left
  std::vector<size_t> m_vacated;
};

}  // namespace mirrowen
