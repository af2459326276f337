#pragma once

#include "board/grid/GridHandler.h"
#include "engine/assets/Template.h"
#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

class GameplaySceneObject;
class GameplayScreenController;

// The grid on a board's screen. While it is shown, its board is the one that is played.
class GameplayGridController final : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  Weak<GridLayoutController> m_gridLayout;
  Weak<GridInputHandler> m_inputHandler;
  // What the views of items stand in, those of items in the player's hand, and moves and effects.
  Weak<SceneObject> m_itemContainer, m_handlingContainer, m_sequenceContainer;

  // What every item of the board stands in.
  TemplateOf<GameplaySceneObject> m_itemWrapper;
  Weak<ViewSequenceListAsset> m_viewSequences;
  Weak<GridDecorators> m_gridDecorators;

  ~GameplayGridController() override;

  // The screen that the grid is a part of, or null.
  GameplayScreenController* screenController() const;
  GameGrid* grid() const;
  GameGridGraph* gridGraph() const;
  GameMergeGraph* mergeGraph() const;

 protected:
  void DoPlace() override;
  void DoShow() override;
  void DoCompleteShow() override;
  void OnBeforeHideWait() override;
  void onDestroyed() override;

 private:
  void Initialize();
  void release();
  Async<> showWhenLoaded();

  // The graphs go before the grid that they are laid over.
  Ref<GameGrid> m_grid;
  Ref<GameGridGraph> m_gridGraph;
  Ref<GameMergeGraph> m_mergeGraph;
  Ref<GridHandler> m_handler;
};

}  // namespace mirrowen
