#pragma once

#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

class AbstractPackRuleDefinition;
class CardDefinition;
class ICardCollection;
class PackDefinition;
class RandomNumberGenerator;

// Draws the cards of a pack. A card that the rules owe the player takes the first place that can give it, or
// comes on top of the others. The same pack, player and seed always give the same cards.
std::vector<CardDefinition*> EvaluateCardPackDrop(const PackDefinition& pack,
                                                  RandomNumberGenerator& random,
                                                  const ICardCollection& collection,
                                                  const std::vector<Ref<AbstractPackRuleDefinition>>& rules);

}  // namespace mirrowen
