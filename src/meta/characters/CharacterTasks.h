#pragma once

#include "foundation/LoadQueue.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

class MapCharacter;

// For those who make the town. In a script of touches, "say town full" lets customers take every place that
// there is, and "say town closed" marks those where none may stand; said again, all is as before. False for
// words that mean nothing here.
bool obeyAboutCustomers(const std::string& command);

// Finds the places where customers can stand, and keeps them in step with the story and with what is built.
class MapLocationUpdateTask final : public IModuleTask, public IConstructTask {
 public:
  void Construct() override;
};

// Keeps the people of the town in step with the game: those of the story where it wants them, others each
// time that the player comes back from a board where an order was served. While a board covers the town, or a
// cutscene plays in it, everybody stays as they are.
class CharacterHandlingTask final : public IModuleTask,
                                    public IInitialiseTask,
                                    public IConstructTask,
                                    public ISecondaryConstructTask,
                                    public IUpdateTask,
                                    public IExitTask {
 public:
  // What the queue holds is there before the player sees the town.
  explicit CharacterHandlingTask(LoadQueue& secondaryLoadQueue) : m_moduleLoadQueue(&secondaryLoadQueue) {}

  void Initialise() override { ProcessProgression(); }
  void Construct() override;
  void SecondaryConstruct() override;
  void Update() override;
  void Exit() override;

 private:
  void ProcessProgression();
  void RearrangeCustomersOnMap();
  void RearrangeCustomersOnMapIfNeeded();
  void onBoardOpened();
  void onBoardClosed();

  const Ref<LoadQueue> m_moduleLoadQueue;
  bool m_isCoreGameRunning = false;
};

// Lets people without a name fill the town, while that feature is on, and nod now and then, one at a time.
class GenericCustomersTask final : public IModuleTask,
                                   public IInitialiseTask,
                                   public ISecondaryConstructTask,
                                   public IUpdateTask,
                                   public IDisposeTask {
 public:
  void Initialise() override;
  void SecondaryConstruct() override;
  void Update() override;
  void Dispose() override;

 private:
  void animate();

  Weak<MapCharacter> m_animatedCharacter;
  float m_blinkPauseTimeout = 0;
};

}  // namespace mirrowen
