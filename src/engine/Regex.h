#pragma once

#include <optional>
#include <string_view>

#include "engine/Object.h"

struct pcre2_real_code_8;

namespace engine {

// A regular expression that may come from outside: neither a bad pattern nor one that would search for ever
// can stop the game.
class Regex : public Object {
 public:
  // Throws std::invalid_argument with what is wrong with the pattern.
  explicit Regex(std::string_view pattern);
  ~Regex() override;

  // Whether it matches anywhere in the text. A search that takes too much work has found nothing.
  bool matches(std::string_view text) const { return find(text).has_value(); }
  // The first part of the text that matches.
  std::optional<std::string_view> find(std::string_view text) const;

 private:
  pcre2_real_code_8* m_code;
};

}  // namespace engine
