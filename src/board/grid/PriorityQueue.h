#pragma once

#include <algorithm>
#include <vector>

namespace mirrowen {

// What a search is to look at next: the smallest priority first, the earliest among equals.
template <class T>
class PriorityQueue {
 public:
  size_t Count() const { return m_elements.size(); }
  void Enqueue(const T& item, double priority) { m_elements.push_back({item, priority}); }
  void Enqueue(const std::vector<T>& items, double priority) {
    for (const T& item : items) Enqueue(item, priority);
  }
  // There must be one.
  T Dequeue() {
    const auto first = std::ranges::min_element(m_elements, {}, &Element::priority);
    const T item = first->item;
    m_elements.erase(first);
    return item;
  }
  void Clear() { m_elements.clear(); }
  // Adds all that wait, in the order in which they came.
  void CopyTo(std::vector<T>& output) const {
    for (const Element& element : m_elements) output.push_back(element.item);
  }

 private:
  struct Element {
    T item;
    double priority;
  };
  std::vector<Element> m_elements;
};

}  // namespace mirrowen
