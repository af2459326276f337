#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// What comes from outside may claim to unfold to anything: no more than this is unpacked, for all formats
// here.
inline constexpr size_t largestUnpacked = size_t(256) << 20;

std::vector<uint8_t> gzip(std::span<const uint8_t> bytes);
// Throws a std::runtime_error for what is damaged, cut off or too large.
std::vector<uint8_t> gunzip(std::span<const uint8_t> bytes);
// The same for texts.
std::vector<uint8_t> gzip(std::string_view text);
std::string gunzipToText(std::span<const uint8_t> bytes);

// Makes the new version of a file from the old one and a patch of the `bsdiff` command. Throws a
// std::runtime_error when the patch is damaged; one for another old file may go unnoticed, so the result
// needs a check of its own.
std::vector<uint8_t> applyBinaryPatch(std::span<const uint8_t> old, std::span<const uint8_t> patch);

}  // namespace engine
