/*
 * Makes, prints and reads guids. Printing and parsing both go through textOrder, which leads from
 * the reading order to the stored one, so parse() gives back the bytes that toString() has
 * printed.
 */
#include "engine/Guid.h"

#include <openssl/rand.h>

#include <stdexcept>

namespace engine {

Guid Guid::unique() {
  Guid guid;
  if (RAND_bytes(guid.bytes.data(), int(guid.bytes.size())) != 1) throw std::runtime_error("no randomness");
  // Marked as random by the usual two fields.
  guid.bytes[7] = uint8_t((guid.bytes[7] & 0x0F) | 0x40);
  // Keeps the low six bits and sets the top two to 10: 0xFF becomes 0xBF.
  guid.bytes[8] = uint8_t((guid.bytes[8] & 0x3F) | 0x80);
  return guid;
}

// The place of each stored byte in the text, two digits a byte.
static constexpr int textOrder[16] = {3, 2, 1, 0, 5, 4, 7, 6, 8, 9, 10, 11, 12, 13, 14, 15};

std::string Guid::toString() const {
  constexpr char digits[] = "0123456789abcdef";
  std::string text;
  text.reserve(36);
  for (int i = 0; i < 16; ++i) {
    // The text begins with bytes[3]; dashes before the 5th, 7th, 9th and 11th byte make groups of
    // 8-4-4-4-12 digits.
    if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
    text += digits[bytes[textOrder[i]] >> 4];
    text += digits[bytes[textOrder[i]] & 15];
  }
  return text;
}

static int hexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  return -1;
}

bool Guid::parse(std::string_view text, Guid& guid) {
  if (text.size() == 38 && text.front() == '{' && text.back() == '}') text = text.substr(1, 36);
  const bool dashed = text.size() == 36;
  if (!dashed && text.size() != 32) return false;
  Guid result;
  size_t at = 0;
  for (int i = 0; i < 16; ++i) {
    // The test also steps over the dash. With the length checked above, `at + 1` stays inside the
    // text.
    if (dashed && (i == 4 || i == 6 || i == 8 || i == 10) && text[at++] != '-') return false;
    const int high = hexDigit(text[at]), low = hexDigit(text[at + 1]);
    if (high < 0 || low < 0) return false;
    result.bytes[textOrder[i]] = uint8_t(high << 4 | low);
    at += 2;
  }
  guid = result;
  return true;
}

}  // namespace engine
