#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

namespace mirrowen {

// Tells a page on the web who comes to it: the player's id, the level, and whether the player has ever paid.
struct PlayerDataUriBuilder {
  // As the backend knows the player; empty before the first sign-in.
  static std::string playerId();
  // Puts each in the place of its name: "<playerId>", "<level>", "<payer>".
  static std::string ReplaceWildCardsWithPlayerDataParametersForUri(const std::string& uri);
  // Puts them behind the address, in that order: {"playerId", "level"}.
  static std::string AppendPlayerDataParametersToUri(std::string uri,
                                                     std::initializer_list<std::string_view> names);
};

}  // namespace mirrowen
