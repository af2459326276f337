#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>
#include <stdexcept>
#include <vector>

namespace mirrowen {

// Also for a pointer among references, which std::ranges compares with nothing but references.
template <class List, class T>
bool contains(const List& list, const T& element) {
  return std::find(std::begin(list), std::end(list), element) != std::end(list);
}

// The first of all equal elements stays.
template <class T>
void MakeUnique(std::vector<T>& list) {
  for (size_t i = list.size(); i-- > 1;) {
    if (std::find(list.begin(), list.begin() + ptrdiff_t(i), list[i]) != list.begin() + ptrdiff_t(i)) {
      list.erase(list.begin() + ptrdiff_t(i));
    }
  }
}

// Every choice of `minItems` to `maxItems` of the items, in their order; 0 or less sets no bound. Throws a
// std::length_error for more than 30 items.
template <class T>
std::vector<std::vector<T>> GetAllCombinations(const std::vector<T>& source,
                                               int minItems = -1,
                                               int maxItems = -1) {
  if (source.size() > 30) throw std::length_error("too many items to combine");
  std::vector<std::vector<T>> combinations;
  for (uint32_t mask = 0; mask < 1u << source.size(); ++mask) {
    const int count = std::popcount(mask);
    if ((minItems > 0 && count < minItems) || (maxItems > 0 && count > maxItems)) continue;
    std::vector<T>& combination = combinations.emplace_back();
    for (size_t i = 0; i < source.size(); ++i) {
      if (mask >> i & 1) combination.push_back(source[i]);
    }
  }
  return combinations;
}

// One element of each list, in every way; the first list changes least often.
template <class T>
std::vector<std::vector<T>> CartesianProduct(const std::vector<std::vector<T>>& lists) {
  std::vector<std::vector<T>> product{{}};
  for (const std::vector<T>& list : lists) {
    std::vector<std::vector<T>> longer;
    for (const std::vector<T>& begun : product) {
      for (const T& element : list) {
        longer.push_back(begun);
        longer.back().push_back(element);
      }
    }
    product = std::move(longer);
  }
  return product;
}

}  // namespace mirrowen
