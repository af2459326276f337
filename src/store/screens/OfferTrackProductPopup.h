#pragma once

#include <vector>

#include "engine/assets/Template.h"
#include "engine/timeline/PlayableDirector.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class LiveOpsTimer;
class OfferTrackStoreProduct;
class ProductDisplay;

// A bundle in its place on the way: it opens once the one before it was bought.
class OfferTrackBundleProductDisplayFeature final : public Component {
 public:
  static const ComponentType Type;

  Weak<ProductDisplay> m_display;
  Weak<SceneObject> m_lock;
  Weak<PlayableDirector> m_opens;

  // A bundle that was locked opens for all to see.
  void SetReady(bool isReady);

 private:
  bool m_wasLocked = false;
};

// Bundles that are bought one after the other. Only the next few are seen, and it closes with the last.
class OfferTrackProductPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_itemContainer;
  TemplateOf<OfferTrackBundleProductDisplayFeature> m_bundle;
  int32_t m_maxRowsShown = 3;
  Weak<LiveOpsTimer> m_timer;

 protected:
  void DoShow() override;
  void DoHide() override;

 private:
  void SetupTopProduct();

  Weak<OfferTrackStoreProduct> m_track;
  std::vector<Weak<OfferTrackBundleProductDisplayFeature>> m_bundles;
};

}  // namespace mirrowen
