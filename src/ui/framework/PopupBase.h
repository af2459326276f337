#pragma once

#include "engine/Guid.h"
#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

// The base of all popups. Their layer stacks them: the one on top is seen, and is given back what lies below
// when it closes.
class PopupBase : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  // The popup below stays in sight.
  bool showUnderlyingPopups = false;
  // The screen behind is not darkened for this one.
  bool disableFade = false;
  bool hideTopBar = false;
  // Taps beside the popup reach what lies behind it.
  bool allowTapThrough = false;
  // Asks for reports of its own, which there are none of so far: the log says so.
  bool m_track = false;

  // Another one each time that the popup appears.
  const Guid& VisitId() const { return m_visitId; }

 protected:
  void beginShow() override;
  // All that takes long is done before it moves.
  bool isReady() override;

 private:
  Guid m_visitId;
};

}  // namespace mirrowen
