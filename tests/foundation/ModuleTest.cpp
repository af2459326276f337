/*
 * Follows modules, their states and their tasks through the steps of a module's life. The tasks
 * write words into one shared diary, and each test compares the words and their order with what it
 * expects. A module makes its tasks in CreateTasks, and its states pick those whose interfaces
 * they serve, also states nested within the update state. The manager and the module's load queue
 * are tested beside it.
 */
#include <gtest/gtest.h>

#include "foundation/Module.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

std::string diary;
// Hands over the words and leaves the diary empty, so each check sees only what was written since
// the last one.
std::string takeDiary() { return std::exchange(diary, {}); }

class Gardener : public IModuleTask,
                 public IInitialiseTask,
                 public IConstructTask,
                 public ISecondaryConstructTask,
                 public IEnterTask,
                 public IUpdateTask,
                 public IExitTask,
                 public IDisposeTask {
  void Initialise() override { diary += "init "; }
  void Construct() override { diary += "construct "; }
  void SecondaryConstruct() override { diary += "secondary "; }
  void Enter() override { diary += "enter "; }
  void Update() override { diary += "update "; }
  void Exit() override { diary += "exit "; }
  void Dispose() override { diary += "dispose "; }
};

class Guard : public IModuleTask, public IExitTask, public IApplicationPauseTask {
  // With no interface for entering or updating, this task shows up only on leaving and on pausing.
  void Exit() override { diary += "guarded "; }
  void OnApplicationPause() override { diary += "pause "; }
  void OnApplicationUnpause() override { diary += "back "; }
};

struct IWaterTask {
  virtual void Water() = 0;
};
class Hose : public IModuleTask, public IWaterTask {
  void Water() override { diary += "water "; }
};

// Comes along with those who enter and leave.
class Bell : public IModuleTask, public IStateTask<IEnterTask>, public IStateAttachedTask<IExitTask> {
  // Serves both interfaces: one "ding " on entering and one on leaving.
  void Execute() override { diary += "ding "; }
};

// A machine within the update state, with a state that has tasks of its own.
class Watering : public ModuleState<IWaterTask> {
  void OnInit() override { diary += "watering "; }
  void UpdateTask(IWaterTask& task) override { task.Water(); }
  void OnDisable() override { diary += "dry "; }
  // Never done by itself, so it runs until the module leaves and is then disabled from outside.
  bool VerifyStateCompletion() override { return false; }
};

class Town : public AbstractModule {
 protected:
  // The order shows in the diary: on leaving, "exit " of the first task comes before "guarded " of
  // the second.
  void CreateTasks() override {
    AddTask(make<Gardener>());
    AddTask(make<Guard>());
    AddTask(make<Hose>());
    AddTask(make<Bell>());
  }
  Ref<AbstractModuleState> CreateUpdateState() override {
    const Ref<FiniteStateMachine> machine = make<FiniteStateMachine>();
    const Ref<Watering> watering = make<Watering>();
    machine->AddState(watering);
    // The start state must be one that the machine already has, so AddState comes first.
    machine->SetStartState(*watering);
    return make<UpdateModuleState>(machine);
  }
};

TEST(Module, TakesItsTasksThroughTheStepsOfItsLife) {
  engine::ConsoleRecorder console;
  const Ref<Town> town = make<Town>();
  town->Init();
  EXPECT_EQ(takeDiary(), "init watering ");
  // Only the nested state has work for it.
  EXPECT_EQ(console.messages.size(), 1u);
  // Nothing has been entered yet, so this pause reaches no task. The one after Enter writes "pause
  // ".
  town->InvokePause();
  town->Construct();
  // Repeating a step has no effect: the diary holds "construct " once.
  town->Construct();
  town->SecondaryConstruct();
  town->Enter();
  EXPECT_EQ(takeDiary(), "construct secondary enter ding ");
  // In each frame the module's own tasks come first and the nested machine second, hence "update
  // water ".
  town->Update();
  town->Update();
  town->InvokePause();
  town->InvokeUnpause();
  EXPECT_EQ(takeDiary(), "update water update water pause back ");
  town->Exit();
  town->Dispose();
  // The nested state is disabled before the exit tasks run, so "dry " comes first.
  EXPECT_EQ(takeDiary(), "dry exit guarded ding dispose ");
  EXPECT_TRUE(console.errors.empty());
}

TEST(ModuleLoadQueue, LoadsTheRestWhereSomethingIsMissing) {
  struct Part : AbstractQueueItem {
    explicit Part(ExecutionQueueResult outcome) : outcome(outcome) {}
    // Ends within the call with the outcome chosen by the test, so the whole queue is through when
    // Start returns.
    void Execute() override { End(outcome); }
    const ExecutionQueueResult outcome;
  };
  const auto queue = make<ModuleLoadQueue>();
  std::vector<Ref<Part>> rest;
  // The third entry is the outer queue itself; the cast gives the list a single type. In each of
  // the three queues a failing item stands before a good one, and each good one must still be
  // reached.
  for (LoadQueue* each :
       {queue->singularQueue.get(), queue->parallelQueue.get(), static_cast<LoadQueue*>(queue.get())}) {
    each->Add(make<Part>(ExecutionQueueResult::Fail));
    rest.push_back(make<Part>(ExecutionQueueResult::Success));
    each->Add(rest.back());
  }
  queue->Start();
  for (const Ref<Part>& part : rest) EXPECT_EQ(part->result(), ExecutionQueueResult::Success);
}

TEST(ModuleManager, KeepsTheModulesThatItHas) {
  engine::ConsoleRecorder console;
  ModuleManager manager;
  const Ref<Town> first = make<Town>(), second = make<Town>();
  manager.SetNextModule(first);
  // A next module is already waiting, so the second one is refused with an error. The same happens
  // further down to a second current module, which makes 2 errors.
  manager.SetNextModule(second);
  EXPECT_EQ(manager.nextModule(), first.get());
  manager.SetCurrentModule(first);
  // Making the module current uses up its place as the next one.
  EXPECT_FALSE(manager.nextModule());
  manager.SetCurrentModule(second);
  EXPECT_EQ(manager.currentModule(), first.get());
  EXPECT_EQ(console.errors.size(), 2u);
}

// Makes everybody leave in the middle of an update.
class Flood : public IModuleTask, public IWaterTask {
 public:
  explicit Flood(ModuleManager& manager) : m_manager(manager) {}
  // Drops the manager's hold on the module while that module's Update is still on the stack. The
  // module has to stay alive until the call has returned.
  void Water() override { m_manager.ClearCurrentModule(); }

 private:
  ModuleManager& m_manager;
};

class FloodedTown : public Town {
 public:
  explicit FloodedTown(ModuleManager& manager) : m_manager(manager) {}

 protected:
  // Replaces the tasks of Town but keeps its update state, and the nested watering state there is
  // what calls Water().
  void CreateTasks() override { AddTask(make<Flood>(m_manager)); }

 private:
  ModuleManager& m_manager;
};

TEST(ModuleManager, MayLetAModuleGoWhileThatIsUpdated) {
  const engine::ConsoleRecorder console;
  ModuleManager manager;
  manager.SetCurrentModule(make<FloodedTown>(manager));
  // The manager holds the only reference, so a weak one shows whether the module went after the
  // update.
  const Weak<AbstractModule> town = manager.currentModule();
  town->Init();
  town->Update();
  EXPECT_FALSE(town);
}

// Joins the watering, though it waters nothing, and takes three frames for it.
class Song : public IModuleTask, public IStateTask<IWaterTask>, public IFullStateTask<IWaterTask> {
  void Execute() override { diary += "listen "; }
  void Enable() override {
    diary += "stage ";
    // Set here and not only once, so that the second evening takes three frames again.
    m_verses = 3;
  }
  // Writes the number before taking one off: 3, 2, 1. After the third update 0 is left, which is
  // what isCompleted asks for.
  void Update() override { diary += std::to_string(m_verses--) + " "; }
  bool isCompleted() const override { return m_verses == 0; }
  void Disable() override { diary += "bow "; }

  int m_verses = 0;
};

TEST(ModuleState, IsNotDoneBeforeItsTasksAre) {
  struct Concert : ModuleState<IWaterTask> {
    void UpdateTask(IWaterTask& task) override { task.Water(); }
  };
  // The test with the flood leaves words behind, such as the "watering " of its Init, so they are
  // thrown away first.
  takeDiary();
  const Ref<Song> song = make<Song>();
  const Ref<Hose> hose = make<Hose>();
  const Ref<Guard> guard = make<Guard>();
  const Ref<Concert> concert = make<Concert>();
  EXPECT_TRUE(concert->AddTask(*song));
  EXPECT_TRUE(concert->AddTask(*hose));
  // A guard has nothing to do with watering, so the state turns it down and says so.
  EXPECT_FALSE(concert->AddTask(*guard));
  concert->Init();
  for (int evening = 0; evening < 2; ++evening) {
    concert->Enable();
    while (!concert->isComplete()) concert->Update();
    concert->Disable();
    // Each update waters first and then lets the song go on. The state is complete only when the
    // song is, after three updates, although the hose has nothing to finish.
    EXPECT_EQ(takeDiary(), "stage listen water 3 water 2 water 1 bow ");
  }
}

// The step of the module and the state task have one Update between them.
TEST(ModuleState, UpdatesATaskOnceAFrame) {
  struct IPlayTask {
    virtual void Update() = 0;
  };
  struct Play : ModuleState<IPlayTask> {
    void UpdateTask(IPlayTask& task) override { task.Update(); }
  };
  class Clock : public IModuleTask, public IUpdateTask, public IPlayTask, public IStateUpdateTask<> {
    // One function overrides the Update of three interfaces. A state can find the task in more
    // than one way, but must call it once a frame.
    void Update() override { diary += "tick "; }
  };
  const Ref<Clock> clock = make<Clock>();
  // The types are spelt out because the two states are of different classes and the list needs
  // one.
  for (const Ref<AbstractModuleState>& state :
       {Ref<AbstractModuleState>(make<UpdateModuleState>()), Ref<AbstractModuleState>(make<Play>())}) {
    state->AddTask(*clock);
    state->Init();
    state->Enable();
    state->Update();
    EXPECT_EQ(takeDiary(), "tick ");
  }
}

}  // namespace
}  // namespace mirrowen
