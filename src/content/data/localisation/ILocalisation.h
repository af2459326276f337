#pragma once

#include <string>
#include <string_view>

namespace mirrowen {

// The language that the game speaks at the moment. In the shell's context.
class ILocalisation {
 public:
  // Such as "ja"; empty before a language is chosen.
  virtual std::string GetSelectedLanguageCode() const = 0;
  virtual std::string GetDefaultLanguageCode() const = 0;
  // The game's text of that id in the selected language; the id itself when there is none.
  virtual std::string GetTranslationById(std::string_view id) const = 0;

 protected:
  ~ILocalisation() = default;
};

}  // namespace mirrowen
