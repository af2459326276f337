#include "engine/LargePages.h"

#include <malloc.h>
#include <sys/mman.h>

#include <cstdint>
#include <cstdlib>
#include <new>

namespace engine {

// Left to itself, the system's allocator keeps ever larger pieces for later, and holes between them. So what
// is as large as a picture goes back at once; what is smaller stays for the next popup, until somebody calls
// returnFreeMemory().
static int giveBack() {
#ifdef __GLIBC__
  mallopt(M_MMAP_THRESHOLD, 128 << 10);
  mallopt(M_TRIM_THRESHOLD, 64 << 20);
#endif
  return 0;
}

static constexpr size_t largePage = 2 << 20, smallPage = 64 << 10;  // a multiple of any
static size_t roundedUp(size_t bytes, size_t page) { return (bytes + page - 1) / page * page; }

void* allocateLargePages(size_t bytes) {
  [[maybe_unused]] static const int isSet = giveBack();
  if (bytes < largePage) {
    if (void* const memory = std::calloc(1, bytes)) return memory;
    throw std::bad_alloc();
  }
  const size_t size = roundedUp(bytes, smallPage), all = size + largePage;
  void* const memory = mmap(nullptr, all, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
  if (memory == MAP_FAILED) throw std::bad_alloc();
  // Such pages begin at multiples of their size.
  char* const begin = static_cast<char*>(memory);
  const size_t before =
      roundedUp(reinterpret_cast<uintptr_t>(begin), largePage) - reinterpret_cast<uintptr_t>(begin);
  if (before > 0) munmap(begin, before);
  if (before < largePage) munmap(begin + before + size, largePage - before);
  // A wish: without them, the small ones serve as well.
  madvise(begin + before, bytes / largePage * largePage, MADV_HUGEPAGE);
  return begin + before;
}

void freeLargePages(void* memory, size_t bytes) {
  if (bytes < largePage) {
    std::free(memory);
  } else {
    munmap(memory, roundedUp(bytes, smallPage));
  }
}

void returnFreeMemory() {
#ifdef __GLIBC__
  constexpr size_t much = 6 << 20;
  if (mallinfo2().fordblks > much) malloc_trim(0);
#endif
}

}  // namespace engine
