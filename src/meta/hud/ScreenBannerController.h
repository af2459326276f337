#pragma once

#include "engine/assets/Template.h"
#include "foundation/InjectionContext.h"
#include "foundation/PooledInstance.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

class GameEntityDefinition;
class RewardImageDisplay;

// A few words that rise from something on the screen and are gone again. Pooled.
class ScreenBannerItem final : public PooledInstance {
 public:
  static const ComponentType Type;

  // That of the words and what they stand on.
  Weak<PlayableDirector> m_motion;
  // The item that is missing, where the banner is about one.
  Weak<RewardImageDisplay> m_imageDisplay;

  Event<ScreenBannerItem&> onComplete;

  // It keeps its words on the screen.
  void Play();

 private:
  void CheckLabelBounds();
};

// Says beside the thing that was touched why it can't be done. At most two banners of a kind stand on one
// thing, and none of another kind with them; they go with the popup or the board that it belongs to.
class ScreenBannerController final : public BaseLayerElement {
 public:
  static const ComponentType Type;
  static constexpr InjectionContext Context = InjectionContext::Meta;

  TemplateOf<ScreenBannerItem> genericScreenBanner, boardFullScreenBanner, rechargingScreenBanner,
      chestAlreadyOpeningBanner, storageFullBanner, cantStoreItemBanner, itemRequiredBanner, boardStuckBanner,
      noItemsToClone, noActiveGeneratorTimersBanner, noItemsToSplit, openingChestBanner, openedChestBanner;
  // For the counters: no banner reaches into it.
  float m_roomAbove = 0;

  void ShowBoardFull(SceneObject& target) { show(boardFullScreenBanner, target); }
  void ShowRecharging(SceneObject& target) { show(rechargingScreenBanner, target); }
  void ShowChestAlreadyOpening(SceneObject& target) { show(chestAlreadyOpeningBanner, target); }
  void ShowStorageFull(SceneObject& target) { show(storageFullBanner, target); }
  void ShowCantStoreItem(SceneObject& target) { show(cantStoreItemBanner, target); }
  void ShowNoItemsToClone(SceneObject& target) { show(noItemsToClone, target); }
  void ShowNoItemsToSplit(SceneObject& target) { show(noItemsToSplit, target); }
  void ShowNoActiveGeneratorTimers(SceneObject& target) { show(noActiveGeneratorTimersBanner, target); }
  void ShowBoardStuck(SceneObject& target) { show(boardStuckBanner, target); }
  void ShowOpeningChest(SceneObject& target) { show(openingChestBanner, target); }
  void ShowOpenedChest(SceneObject& target) { show(openedChestBanner, target); }
  void ShowItemRequiredBanner(SceneObject& target, const GameEntityDefinition& item);
  // Words of the caller's, at a thing or in the middle of the screen.
  void ShowMessage(SceneObject& target, const std::string& message);
  void ShowMessage(const std::string& message) { ShowMessage(object(), message); }

  // At any point of the screen, in pixels: always a new one, with words of the caller's if there are any.
  ScreenBannerItem* ShowBannerScreenPosition(const TemplateOf<ScreenBannerItem>& kind,
                                             float x,
                                             float y,
                                             const std::string& message = {});

  // Something is there to be read.
  bool isBusy() const { return !m_currentBanners.empty(); }

  void update() override;

 private:
  struct Shown {
    Weak<ScreenBannerItem> banner;
    const Object* kind;
    Weak<SceneObject> target;
    Weak<BaseLayerElement> screen;
  };

  // With words of the caller's, when there are any.
  ScreenBannerItem* show(const TemplateOf<ScreenBannerItem>& kind,
                         SceneObject& target,
                         const std::string& message = {});
  void play(ScreenBannerItem& banner, Vector2 screenPoint, const std::string& message);
  ScreenBannerItem* take(const TemplateOf<ScreenBannerItem>& kind, const SceneObject& target);

  std::vector<Shown> m_currentBanners;
};

}  // namespace mirrowen
