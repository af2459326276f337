#include "engine/LargePages.h"

#include <sys/mman.h>

#include <cstdlib>
#include <new>

namespace engine {

void* allocateLargePages(size_t bytes) {
  constexpr size_t page = 2 << 20;
  const size_t whole = bytes / page * page;
  void* memory = nullptr;
  if (posix_memalign(&memory, whole ? page : alignof(std::max_align_t), bytes) != 0) throw std::bad_alloc();
  // A wish: without such pages, the small ones serve as well.
  if (whole) madvise(memory, whole, MADV_HUGEPAGE);
  return memory;
}

void freeLargePages(void* memory) { std::free(memory); }

}  // namespace engine
