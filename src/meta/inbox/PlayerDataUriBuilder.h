#pragma once

#include <string>

namespace mirrowen {

// Tells a page on the web who comes to it: the player's id, the level, and whether the player has ever paid.
struct PlayerDataUriBuilder {
  // As the backend knows the player; empty before the first sign-in.
  static std::string playerId();
  // Puts each in the place of its name: "<playerId>", "<level>", "<payer>".
  static std::string ReplaceWildCardsWithPlayerDataParametersForUri(const std::string& uri);
};

}  // namespace mirrowen
