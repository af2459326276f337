#pragma once

#include <string>
#include <string_view>

namespace mirrowen {

// The languages that the game speaks at the moment, for texts that bring their own translations.
class ILocalisation {
 public:
  virtual std::string GetSelectedLanguageCode() const = 0;
  virtual std::string GetDefaultLanguageCode() const = 0;
  // The game's text of that id in the selected language; the id itself when there is none.
  virtual std::string GetTranslationById(std::string_view id) const = 0;

 protected:
  ~ILocalisation() = default;
};

}  // namespace mirrowen
