#pragma once

#include "foundation/Engine.h"
#include "liveops/screens/LiveOpView.h"

namespace mirrowen {

enum class PriceKind { Bubble, Generator, Energy, StoreProduct };

// On the corner of a price: what paying it brings to an event, such as eight biscuits. It hides where that is
// nothing.
class LiveOpScoreSign final : public LiveOpView {
 public:
  static const ComponentType Type;

  PriceKind m_for = PriceKind::Bubble;
  Weak<SceneObject> m_sign;
  Weak<Label> m_text;

 protected:
  void update() override;

 private:
  int32_t GetScore() const;

  int32_t m_score = -1;
};

}  // namespace mirrowen
