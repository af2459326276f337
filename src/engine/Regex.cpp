/*
 * Compiles a pattern once with PCRE2 and searches texts with it, under a limit on the work of each
 * search. The constructor throws unless m_code is set, so find() can rely on it. What find()
 * returns is a view into the caller's text and is valid only as long as that text.
 */
#include "engine/Regex.h"

// Must stand before the include, which takes the unit width from it.
#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include <memory>
#include <stdexcept>
#include <string>

namespace engine {

static constexpr uint32_t stepLimit = 100'000;

static PCRE2_SPTR units(std::string_view text) { return reinterpret_cast<PCRE2_SPTR>(text.data()); }

Regex::Regex(std::string_view pattern) {
  int error;
  size_t at;
  m_code = pcre2_compile(units(pattern), pattern.size(), PCRE2_UTF, &error, &at, nullptr);
  if (!m_code) {
    char text[256] = "";
    pcre2_get_error_message(error, reinterpret_cast<PCRE2_UCHAR*>(text), sizeof text);
    throw std::invalid_argument(std::string(text) + " at character " + std::to_string(at));
  }
}

Regex::~Regex() { pcre2_code_free(m_code); }

std::optional<std::string_view> Regex::find(std::string_view text) const {
  const std::unique_ptr<pcre2_match_context, decltype(&pcre2_match_context_free)> limits(
      pcre2_match_context_create(nullptr), pcre2_match_context_free);
  const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> found(
      pcre2_match_data_create(1, nullptr), pcre2_match_data_free);
  pcre2_set_match_limit(limits.get(), stepLimit);
  // Negative covers no match, an exhausted limit and text that isn't UTF-8. Zero is a match too:
  // the pattern has groups, but there is room for the whole match alone.
  if (pcre2_match(m_code, units(text), text.size(), 0, 0, found.get(), limits.get()) < 0) return {};
  const size_t* const ends = pcre2_get_ovector_pointer(found.get());
  return text.substr(ends[0], ends[1] - ends[0]);
}

}  // namespace engine
