/*
 * Decides whether a tutorial may start, and holds the questions about board, player and screen
 * that triggers share. CanTutorialTrigger puts each trigger of a tutorial to IsAvailable, which
 * looks up the predicate for its kind in a table filled by addBoardTriggers and addTownTriggers.
 * The predicates call back into helpers here, such as OpenBoard and IsNamed. Only the table is
 * kept; everything else is read anew on each call.
 */
#include "meta/tutorials/TutorialTriggers.h"

#include <algorithm>

#include "board/entities/Contexts.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/BoardAssetManager.h"
#include "board/managers/IBoardManager.h"
#include "board/screen/GameplayScreenController.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "engine/Unicode.h"
#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/IProgressionManager.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/tutorials/TutorialTriggerKinds.h"
#include "state/progression/ProgressionNode.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/UILayerDefinition.h"

namespace mirrowen {

const IGridHandler* TutorialTriggers::OpenBoard(const BoardDefinition* wanted) {
  const auto* handler = Injection::Get<IGridHandler>();
  const auto* board = handler && handler->isReady() ? handler->boardManager() : nullptr;
  // A null wanted accepts any board; otherwise it must be the very same definition object. A
  // handler returned from here has a board manager, and callers use it without testing again.
  return board && (!wanted || board->definition() == wanted) ? handler : nullptr;
}

bool TutorialTriggers::IsBoardFull(const BoardDefinition* wanted) {
  const IGridHandler* handler = OpenBoard(wanted);
  // Without an open board the answer is false, not full.
  return handler && handler->gridGraph()->emptyNodes().count() == 0;
}

bool TutorialTriggers::HasPlayerLevel(int32_t least) {
  const ProgressionNode* level = Injection::Need<IProgressionManager>().currentPlayerLevel();
  // With least at 5, index 5 is enough and 4 is not. While there is no current level, even 0
  // fails.
  return level && int32_t(level->index) >= least;
}

bool TutorialTriggers::IsCalm() {
  const auto* rewards = Injection::Get<MergerUIRewardController>();
  if (rewards && rewards->IsPlaying()) return false;
  const auto* loading = Injection::Get<MoravelLoadingScreenController>();
  if (loading && loading->isShown()) return false;
  const auto* banners = Injection::Get<ScreenBannerController>();
  if (banners && banners->isBusy()) return false;
  auto* contexts = Injection::Get<Contexts>();
  // A move or an input still waiting on the board breaks the calm. As with the controllers above,
  // absent contexts disturb nothing.
  return !contexts || (contexts->playerMove().count() == 0 && contexts->input().count() == 0);
}

static const TutorialTriggerKinds& triggers() {
  // Filled once, on the first call, and constant from then on, so every kind has to be added
  // inside this lambda.
  static const TutorialTriggerKinds kinds = [] {
    TutorialTriggerKinds all;
    addBoardTriggers(all);
    addTownTriggers(all);
    return all;
  }();
  return kinds;
}

bool TutorialTriggers::IsPlayed(const VeskItem& trigger) { return triggers().Plays(trigger); }

bool TutorialTriggers::IsAvailable(const TutorialTriggerDefinition& trigger) {
  // The table is declared to make a bool, so what Create gives back is the predicate's answer.
  return triggers().Create(trigger);
}

bool TutorialTriggers::CanTutorialTrigger(const TutorialDefinition& tutorial) {
  // The test for an empty list is needed because all_of holds on one, and a tutorial without
  // triggers would start at once. A null trigger in the list keeps the whole tutorial from
  // starting.
  return !tutorial.m_triggers.empty() && std::ranges::all_of(tutorial.m_triggers, [](const auto& trigger) {
    return trigger && IsAvailable(*trigger);
  });
}

MergerUIGoalsController* TutorialTriggers::Customers() {
  // Each link may be missing, and then the result is null. Only the board manager goes untested,
  // as OpenBoard has seen to it.
  const IGridHandler* handler = OpenBoard();
  const BoardAssetManager* assets = handler ? handler->boardManager()->assetManager() : nullptr;
  const GameplayScreenController* screen = assets ? assets->gameplayScreenController() : nullptr;
  return screen ? screen->goalsController() : nullptr;
}

bool TutorialTriggers::IsNamed(const SceneObject& object, const std::string& part) {
  // Case doesn't matter and a part is enough: "shop" fits an object named "ItemShopPopup". A blank
  // part fits everything, so a caller that needs a name must check for one first.
  return MoravelStringUtil::IsBlank(part) ||
         engine::lowerCase(object.name).find(engine::lowerCase(part)) != std::string::npos;
}

const UILayerDefinition& TutorialTriggers::LayerOf(TutorialUILayer layer) {
  using Layers = OstrelUIController::Layers;
  switch (layer) {
    case TutorialUILayer::DefaultHUD:
      return DefaultLayers::DefaultHUD;
    case TutorialUILayer::Popups:
      return DefaultLayers::Popups;
    case TutorialUILayer::GameplayHUD:
      return Layers::CoreHUD;
    case TutorialUILayer::CutsceneOverlay:
      return Layers::CutsceneOverlay;
    case TutorialUILayer::Settings:
      return DefaultLayers::Settings;
    case TutorialUILayer::SystemPopups:
      return DefaultLayers::SystemPopups;
    case TutorialUILayer::MetaTopBar:
      return Layers::MetaTopBar;
    case TutorialUILayer::Store:
      return DefaultLayers::Store;
    case TutorialUILayer::CollectionPack:
      return Layers::CollectionPackReward;
    // Any layer without a case of its own ends up in the background.
    default:
      return DefaultLayers::Background;
  }
}

}  // namespace mirrowen
