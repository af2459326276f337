#pragma once

#include <functional>

#include "ui/framework/BaseUILayer.h"

namespace mirrowen {

class MoravelUIController;
class PopupBase;

// A layer whose elements are a stack of popups. The top one is seen, and those below it as far as each lets
// the next one be seen; when it closes, the next takes its place. Taps beside the top popup go nowhere,
// unless it lets them through.
class PopupUILayer final : public BaseUILayer {
 public:
  // One pushed to the bottom waits until all above it are gone, behind those that wait already.
  bool AddElement(PopupBase& popup, bool pushToBottom);
  bool AddElement(BaseLayerElement& element) override;
  void RemoveElement(BaseLayerElement& element) override;
  // One that was just added goes behind those on top that are to stay in front of it.
  void PutBehind(const PopupBase& popup, const std::function<bool(const BaseLayerElement&)>& staysInFront);

  // A new popup has taken its place. While another is still on its way, the layer has nothing else to say.
  Event<> onStacked;

  // All such layers of a screen. `look` is called whenever popups may have come or gone on one of them.
  static std::vector<Weak<PopupUILayer>> WatchAll(const MoravelUIController& screen,
                                                  const Object& owner,
                                                  const std::function<void()>& look);

  // Null when there is no popup.
  PopupBase* topPopup() const;
  bool hasVisiblePopup() const;
  // One that can be seen darkens the screen behind it.
  bool hasFadingPopup() const;
  bool DoesPopupHaveHideTopBar() const;

 protected:
  void onCreated() override;
  void SortElements(Elements& elements) override;
  void HandleOnElementShow(BaseLayerElement& element) override;
  void HandleOnElementHide(BaseLayerElement& element) override;
  void RecordActiveElement(BaseLayerElement& element) override;

 private:
  Async<> updateStackLater();
  void UpdateStack();
  void UpdateModality();

  Weak<SceneObject> m_tapBlocker;
  Elements m_toPushToBottom;
  bool m_updatesStackLater = false;
};

}  // namespace mirrowen
