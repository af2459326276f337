#pragma once

#include "engine/Component.h"
#include "meta/MetaUpdateExecutor.h"

namespace mirrowen {

class HudVisibilityInterceptor;

// Shows something that has an end by itself, with the screen cleared for it: there is one such stage, and
// whoever comes next takes it over. It is gone as soon as the show is.
class MetaPreviewRunner final : public Component {
 public:
  static const ComponentType Type;

  static MetaPreviewRunner& CreateActiveRunner();
  static void AbortActiveRunner();
  static bool HasActiveRunner();

  // Once, before the next frame.
  void Initialize(const Ref<Object>& completable);

 protected:
  void update() override;
  void onDestroyed() override;

 private:
  Ref<Object> m_completable;
  Ref<HudVisibilityInterceptor> m_interceptor;
};

}  // namespace mirrowen
