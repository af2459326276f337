#pragma once

#include <cstddef>

namespace engine {

// All zero.
void* allocateLargePages(size_t bytes);
void freeLargePages(void* memory, size_t bytes);

// Gives the system what lies free between what is in use, if that is much: getting it anew takes time, too.
void returnFreeMemory();

// Memory for what is large and written all over, such as pictures: the system gives it in few large pages in
// place of thousands of small ones, each of which costs time when it is touched first. It goes back as soon
// as it is free, and new elements are zero without being written.
template <class T>
struct LargePages {
  using value_type = T;

  LargePages() = default;
  template <class U>
  LargePages(const LargePages<U>&) {}

  T* allocate(size_t count) { return static_cast<T*>(allocateLargePages(count * sizeof(T))); }
  void deallocate(T* memory, size_t count) { freeLargePages(memory, count * sizeof(T)); }
  template <class U>
  void construct(U*) {}
  bool operator==(const LargePages&) const { return true; }
};

}  // namespace engine
