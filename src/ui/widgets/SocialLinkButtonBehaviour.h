#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

enum class SocialLinkType : int32_t { Twitter };

// Opens the game's page on a social network.
class SocialLinkButtonBehaviour final : public Component {
 public:
  static const ComponentType Type;

  SocialLinkType linkType = SocialLinkType::Twitter;

  // For a button.
  void NavigateToLink();
};

}  // namespace mirrowen
