#pragma once

#include <stdexcept>

namespace mirrowen {

// Content or a save that is damaged or breaks the rules. Whoever owns the data turns it into a message and
// goes on with what it had before.
class ContentError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

}  // namespace mirrowen
