#pragma once

#include "content/data/settings/BootstrapAssetsDefinition.h"
#include "engine/Async.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// Waits for what somebody is asked for who calls back:
//
//   const bool isSure = co_await reply<bool>([](auto answer) { AskPlayer([answer] { answer(true); }); });
//
// Should `answer` go unused with all who hold it, whoever waits goes on with an empty one. When the game is
// left, nobody goes on.
template <class T, class F>
Async<T> reply(F ask) {
  struct Reply : Object {
    ~Reply() override {
      const auto* world = Injection::Get<World>();
      if (!world || world->isQuitting()) source.drop();
    }
    AsyncSource<T> source;
  };
  auto reply = make<Reply>();
  const Async<T> result = reply->source.async();
  ask([reply = std::move(reply)](T value) { reply->source.finish(std::move(value)); });
  return result;
}

// The base of popups that may have to appear before there is a game to show them in: on the loading screen
// then, and later in front of everything.
class BootstrapPopupBase : public PopupBase {
 public:
  static const ComponentType Type;

  // `setup` tells the popup what it is about, before it appears.
  template <class T>
  static Ref<PopupInstance> ShowPopupOnLoadingScreen(const Guid& source, std::function<void(T&)> setup) {
    return show<T>(loadingScreensPopups(), DefaultLayers::Popups, source, [setup](T& popup) {
      drawUntilClosed(popup);
      popup.allowTapThrough = true;  // the loading screen has help for those who never get past it
      if (setup) setup(popup);
    });
  }
  // Which one it is then, the content says.
  template <class T>
  static Ref<PopupInstance> QueuePopupInMeta(
      Ref<VeskAssetReferenceWrapper> BootstrapAssetsDefinition::*source, std::function<void(T&)> setup) {
    return show(Injection::Get<MoravelUIPopupController>(),
                DefaultLayers::SystemPopups,
                contentsPopup(source),
                std::move(setup));
  }

 private:
  // While the player reads, each frame counts.
  static void drawUntilClosed(PopupBase& popup);
  static MoravelUIPopupController* loadingScreensPopups();
  static Guid contentsPopup(Ref<VeskAssetReferenceWrapper> BootstrapAssetsDefinition::*source);

  template <class T>
  static Ref<PopupInstance> show(MoravelUIPopupController* popups,
                                 const UILayerDefinition& layer,
                                 const Guid& source,
                                 std::function<void(T&)> setup) {
    if (!popups || source.empty()) return nullptr;
    return popups->ShowPopup<T>(source, std::move(setup), &layer);
  }
};

}  // namespace mirrowen
