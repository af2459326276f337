#pragma once

namespace mirrowen {

class VeskItem;

// Whether the game has a class that plays this part of the content. True for all that needs none.
bool IsPlayed(const VeskItem& content);

}  // namespace mirrowen
