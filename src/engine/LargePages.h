#pragma once

#include <cstddef>

namespace engine {

void* allocateLargePages(size_t bytes);
void freeLargePages(void* memory);

// Memory for what is large and written all over, such as pictures: the system gives it in few large pages in
// place of thousands of small ones, each of which costs time when it is touched first.
template <class T>
struct LargePages {
  using value_type = T;

  LargePages() = default;
  template <class U>
  LargePages(const LargePages<U>&) {}

  T* allocate(size_t count) { return static_cast<T*>(allocateLargePages(count * sizeof(T))); }
  void deallocate(T* memory, size_t) { freeLargePages(memory); }
  bool operator==(const LargePages&) const { return true; }
};

}  // namespace engine
