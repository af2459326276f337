#include "engine/LargePages.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdint>
#include <cstdlib>
#include <new>

namespace engine {

static constexpr size_t largePage = 2 << 20, smallPage = 64 << 10;  // a multiple of any
static size_t roundedUp(size_t bytes, size_t page) { return (bytes + page - 1) / page * page; }

void* allocateLargePages(size_t bytes) {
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

#ifdef __GLIBC__

// A start needs much memory, and touching thousands of small pages for the first time takes half of it. So
// all comes from one piece of large pages, which the system gives as they are touched, and what is free is
// used again.
static bool getReadyForStart() {
  constexpr size_t largest = 32 << 20;
  if (!mallopt(M_MMAP_THRESHOLD, largest)) return false;  // the sanitizers have their own way
  mallopt(M_TRIM_THRESHOLD, 4 * largest);
  // Whoever frees them finds them free at the heap's end. The compiler mustn't know that nobody uses them.
  void* volatile parts[3];
  for (void* volatile& part : parts) part = std::malloc(largest - largePage);
  for (void* volatile& part : parts) std::free(part);
  const size_t size = mallinfo2().keepcost / largePage * largePage;
  const auto end = reinterpret_cast<uintptr_t>(sbrk(0)) / largePage * largePage;
  madvise(reinterpret_cast<void*>(end - size), size, MADV_HUGEPAGE);
  return true;
}
static const bool isReadyForStart = getReadyForStart();

// Left to itself, the system's allocator keeps ever larger pieces for later, and holes between them. So what
// is large goes back at once. Pictures and what it takes to unpack them, a little over 256 kB each, stay for
// the next popup, until somebody calls returnFreeMemory().
static int getReadyForPlay() {
  mallopt(M_MMAP_THRESHOLD, 320 << 10);
  mallopt(M_TRIM_THRESHOLD, 64 << 20);
  return 0;
}

#endif

void returnFreeMemory() {
#ifdef __GLIBC__
  if (!isReadyForStart) return;
  [[maybe_unused]] static const int isReadyForPlay = getReadyForPlay();
  constexpr size_t much = 6 << 20;
  if (mallinfo2().fordblks > much) malloc_trim(0);
#endif
}

}  // namespace engine
