#pragma once

#include <string>
#include <string_view>

namespace engine {

// Texts are UTF-8 everywhere; who has to look at single characters does it here. Damaged bytes read as
// U+FFFD.
std::u32string charactersOf(std::string_view text);
std::string textOf(std::u32string_view characters);
// Reads the character that begins at `at`, which lies within the text, and moves `at` behind it.
char32_t nextCharacter(std::string_view text, size_t& at);

// One character for one, the same in every language.
char32_t upperCase(char32_t character);
char32_t lowerCase(char32_t character);
std::string lowerCase(std::string_view text);

// The length in UTF-16 units, which is how content counts it.
size_t utf16Length(std::string_view text);

}  // namespace engine
