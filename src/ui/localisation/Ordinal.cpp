/*
 * Writes a rank with its English ending, or behind a "#" in other languages and before one is
 * selected.
 */
#include "ui/localisation/Ordinal.h"

#include <algorithm>

#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

std::string GetOrdinalString(int32_t rank) {
  const LanguageDefinition* language = Loc::selectedLanguage();
  if (!language || language->code != "en") return "#" + std::to_string(rank);
  const char* endings[] = {"th", "st", "nd", "rd"};
  // True for 10 to 19 in each hundred: 112 gives "112th", but 122 gives "122nd".
  const bool isTeen = rank % 100 / 10 == 1;
  // Negative ranks take the entry of 0, since their remainder would point before the table.
  return std::to_string(rank) + (isTeen || rank % 10 > 3 ? "th" : endings[std::max(rank, 0) % 10]);
}

}  // namespace mirrowen
