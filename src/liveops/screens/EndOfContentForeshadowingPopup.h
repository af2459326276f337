#pragma once

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class LiveOpsTimer;

// Who has seen all of the story reads how far it goes by now, and when the critics come again.
class EndOfContentForeshadowingPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_bodyText;
  // Gone while nobody knows.
  Weak<SceneObject> m_next;
  Weak<LiveOpsTimer> m_timer;

 protected:
  void DoShow() override;
  void DoCompleteClose() override;
};

}  // namespace mirrowen
