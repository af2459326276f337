#include "engine/LargePages.h"

#include <malloc.h>
#include <sys/mman.h>

#include <cstdlib>
#include <new>

namespace engine {

// Left to itself, the system's allocator keeps ever larger pieces for later, and holes between them. So what
// is as large as a picture goes back at once.
static int giveBack() {
#ifdef __GLIBC__
  mallopt(M_MMAP_THRESHOLD, 128 << 10);
  mallopt(M_TRIM_THRESHOLD, 4 << 20);
#endif
  return 0;
}

void* allocateLargePages(size_t bytes) {
  [[maybe_unused]] static const int isSet = giveBack();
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
