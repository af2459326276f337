#pragma once

#include <string>

namespace mirrowen {

// In the shell's context.
class ILocalisation {
 public:
  // Such as "en"; empty before a language is chosen.
  virtual const std::string& currentLanguageCode() const = 0;

 protected:
  ~ILocalisation() = default;
};

}  // namespace mirrowen
