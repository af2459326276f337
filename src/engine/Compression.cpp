/*
 * Packs and unpacks gzip data with zlib, and rebuilds a file from its old content and a patch
 * whose three blocks are packed with bzip2. The patch's blocks are read side by side: numbers from
 * the control block say how many difference bytes to add to old ones, how many extra bytes to
 * copy, and how far to move in the old file. Failures are thrown as std::runtime_error, and no
 * state is kept between calls.
 */
#include "engine/Compression.h"

#include <bzlib.h>
#include <zlib.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace engine {

// Adding 16 to the window bits makes zlib write and expect a gzip header and trailer instead of
// its own.
static constexpr int gzipFormat = 16 + MAX_WBITS;

std::vector<uint8_t> gzip(std::span<const uint8_t> bytes) {
  z_stream stream{};
  if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, gzipFormat, 8, Z_DEFAULT_STRATEGY) != Z_OK) {
    throw std::runtime_error("compression is not available");
  }
  // deflateBound gives the largest size that the packed bytes can have, so a single deflate call
  // with Z_FINISH is enough.
  std::vector<uint8_t> packed(deflateBound(&stream, bytes.size()));
  stream.next_in = const_cast<uint8_t*>(bytes.data());
  stream.avail_in = uInt(bytes.size());
  stream.next_out = packed.data();
  stream.avail_out = uInt(packed.size());
  const int result = deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  if (result != Z_STREAM_END) throw std::runtime_error("compression failed");
  return packed;
}

std::vector<uint8_t> gunzip(std::span<const uint8_t> bytes) {
  z_stream stream{};
  if (inflateInit2(&stream, gzipFormat) != Z_OK) throw std::runtime_error("decompression is not available");
  std::vector<uint8_t> unpacked;
  stream.next_in = const_cast<uint8_t*>(bytes.data());
  stream.avail_in = uInt(bytes.size());
  int result = Z_OK;
  while (result == Z_OK) {
    uint8_t block[1 << 16];
    stream.next_out = block;
    stream.avail_out = sizeof block;
    result = inflate(&stream, Z_NO_FLUSH);
    const size_t size = sizeof block - stream.avail_out;
    // Subtracting can't wrap around, as unpacked never exceeds the limit. The block that would
    // pass it is not added, which the check after the loop relies on.
    if (size > largestUnpacked - unpacked.size()) break;
    unpacked.insert(unpacked.end(), block, block + size);
  }
  inflateEnd(&stream);
  // After the break, result can be Z_OK, or Z_STREAM_END when the last block was the one too many;
  // total_out then counts bytes that unpacked lacks. Input that is cut off ends the loop with
  // Z_BUF_ERROR instead.
  if (result == Z_OK || (result == Z_STREAM_END && stream.total_out > unpacked.size())) {
    throw std::runtime_error("the compressed data is too large");
  }
  if (result != Z_STREAM_END) throw std::runtime_error("the compressed data is damaged or cut off");
  return unpacked;
}

std::vector<uint8_t> gzip(std::string_view text) {
  return gzip({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

std::string gunzipToText(std::span<const uint8_t> bytes) {
  const std::vector<uint8_t> text = gunzip(bytes);
  return {text.begin(), text.end()};
}

namespace {

// One of a patch's three compressed blocks.
class PatchBlock {
 public:
  explicit PatchBlock(std::span<const uint8_t> packed) {
    if (BZ2_bzDecompressInit(&m_stream, 0, 0) != BZ_OK)
      throw std::runtime_error("decompression is not available");
    m_stream.next_in = reinterpret_cast<char*>(const_cast<uint8_t*>(packed.data()));
    m_stream.avail_in = unsigned(packed.size());
  }
  ~PatchBlock() { BZ2_bzDecompressEnd(&m_stream); }
  PatchBlock(const PatchBlock&) = delete;

  // Adds what follows to the end. The buffer grows with what is there, not with what the patch claims.
  void append(std::vector<uint8_t>& to, size_t size) {
    while (size > 0) {
      const size_t part = std::min(size, size_t(1) << 16);
      to.resize(to.size() + part);
      read(&to[to.size() - part], part);
      size -= part;
    }
  }

  void read(uint8_t* to, size_t size) {
    m_stream.next_out = reinterpret_cast<char*>(to);
    m_stream.avail_out = unsigned(size);
    while (m_stream.avail_out > 0) {
      const unsigned before = m_stream.avail_out;
      const int result = BZ2_bzDecompress(&m_stream);
      // The constructor hands over the whole input, so a call that yields no byte means that it
      // has run out. Without this test a block that is cut off would loop for ever.
      if ((result != BZ_OK && result != BZ_STREAM_END) || m_stream.avail_out == before) {
        throw std::runtime_error("the patch is damaged or cut off");
      }
    }
  }

 private:
  bz_stream m_stream{};
};

// The patch's numbers: eight bytes, the lowest first, with the sign in the highest bit.
int64_t patchNumber(const uint8_t* bytes) {
  uint64_t number;
  std::memcpy(&number, bytes, sizeof number);
  // Sign and size are stored apart, not as two's complement: a 5 with the highest bit set is -5.
  // INT64_MIN can't come out, so std::abs is fine on the result.
  const int64_t size = int64_t(number & INT64_MAX);
  return number >> 63 ? -size : size;
}

}  // namespace

std::vector<uint8_t> applyBinaryPatch(std::span<const uint8_t> old, std::span<const uint8_t> patch) {
  const auto check = [](bool good) {
    if (!good) throw std::runtime_error("the patch is damaged or made for another file");
  };
  constexpr size_t headerSize = 32;
  check(patch.size() >= headerSize && std::memcmp(patch.data(), "BSDIFF40", 8) == 0);
  const int64_t controlSize = patchNumber(&patch[8]), differenceSize = patchNumber(&patch[16]);
  const int64_t newSize = patchNumber(&patch[24]);
  const int64_t room = int64_t(patch.size() - headerSize);
  // Comparing with what is left avoids a sum that could overflow. With 100 bytes behind the header
  // and a control block of 60, the differences may take 40 at most.
  check(controlSize >= 0 && controlSize <= room && differenceSize >= 0 &&
        differenceSize <= room - controlSize);
  check(newSize >= 0 && newSize <= int64_t(largestUnpacked));

  const std::span<const uint8_t> blocks = patch.subspan(headerSize);
  PatchBlock control(blocks.first(size_t(controlSize)));
  PatchBlock differences(blocks.subspan(size_t(controlSize), size_t(differenceSize)));
  PatchBlock extra(blocks.subspan(size_t(controlSize + differenceSize)));

  // Steps may only seek, and pack to next to nothing: without a limit a small patch would take minutes.
  constexpr int mostSteps = 1 << 20;
  std::vector<uint8_t> result;
  int64_t at = 0, oldAt = 0;
  for (int step = 0; at < newSize; ++step) {
    check(step < mostSteps);
    uint8_t numbers[24];
    control.read(numbers, sizeof numbers);
    const int64_t add = patchNumber(numbers), copy = patchNumber(numbers + 8),
                  seek = patchNumber(numbers + 16);
    check(add >= 0 && copy >= 0 && add <= newSize - at && copy <= newSize - at - add &&
          std::abs(seek) <= int64_t(largestUnpacked) && (add > 0 || copy > 0 || seek != 0));
    differences.append(result, size_t(add));
    for (int64_t i = 0; i < add; ++i) {
      // The sum wraps at 256: 250 and 10 give 4. Where the old file has no byte, the difference
      // stays as it is.
      if (oldAt + i >= 0 && oldAt + i < int64_t(old.size())) result[size_t(at + i)] += old[size_t(oldAt + i)];
    }
    extra.append(result, size_t(copy));
    at += add + copy;
    // oldAt may lie outside the old file, even before its start; the bound keeps the sums with it
    // far from overflowing.
    check(std::abs(oldAt) <= int64_t(largestUnpacked) * 2);
    oldAt += add + seek;
  }
  return result;
}

}  // namespace engine
