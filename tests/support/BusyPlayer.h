#pragma once

#include <functional>

#include "board/managers/BoardManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/GameplayOrder.h"
#include "liveops/LiveOpEvent.h"
#include "save/player/PlayerModel.h"
#include "support/EverydayPlayer.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

class BusyPlayer;
class ExperienceProgressionNode;

// Something that players do on a day, at a place of the story. Whoever was disturbed does it again, as far as
// it isn't done.
struct Doing {
  using Play = std::function<void(BusyPlayer&)>;

  const char* name;
  DateTime day;
  const char* story;
  Play prepare, play;
  // Among what they have in the end.
  const char* gives = "";
  // When they look what they have.
  DateTime later = {};
  // The only event of those days; or else there is none.
  const char* event = "";
  // Popups are left to it.
  bool answersPopups = false;
  bool hasLessons = false;
  // The step after which it was once lost when the game was closed there.
  int closedAt = 0;
};

inline void PrintTo(const Doing& doing, std::ostream* out) { *out << doing.name; }

// Knows how to do nearly all that players can do: claims, buys, chooses, learns, signs in.
class BusyPlayer : public EverydayPlayer {
 public:
  explicit BusyPlayer(const Doing& doing);
  ~BusyPlayer() override;
  // Where the game finds what is published after it was installed.
  static const std::filesystem::path& net();

  using EverydayPlayer::frame, EverydayPlayer::startGame;

  // ---- Helps to do things

  static float valueOf(CurrencyId id);
  static void setValue(CurrencyId id, float value);
  static int gems() { return int(valueOf(CurrencyId::Gems)); }
  template <class T>
  static T* top() {
    return Injection::Need<MoravelUIPopupController>().GetPopupOfType<T>();
  }
  template <class T>
  T* awaited() {
    for (int i = 0; i < 60 && !(top<T>() && top<T>()->isShown()); ++i) frame(10);
    return top<T>() && top<T>()->isShown() ? top<T>() : nullptr;
  }
  void buy(const char* name);
  // Looks at what has come up, and takes it, but for what is for sale.
  void readOn();

  LiveOpEvent* event();
  void awaitEvent(LiveOpPhaseId phase = LiveOpPhaseId::Running);
  static std::string story() { return Injection::Need<PlayerModel>().CurrentStoryAddress(); }

  // ---- What is done

  static std::string gifts();
  void writeLetter();
  void readLetter();
  void askSupport();
  void openLink();
  void doTask();
  void writeQuestion();
  void answerQuestion();

  static ExperienceProgressionNode& level();
  void riseALevel();
  void openPack();
  void watchAd();
  void refillEnergy();
  void claimQuests();

  void fillRoom();
  void chooseLanguage();
  void visitPages();

  // ---- What comes from the net

  void publishContent();
  void getContent();
  static void publishPackages();
  void goUpTheHill();

  // ---- Boards

  // Everything that waits is put onto a free cell.
  void takeIn();
  void getChest();
  void openChest();
  static int lessons();
  void learn();

  static BoardManager& market() { return *Injection::Need<MultipleBoardsManager>().defaultBoardManager(); }
  static Ref<GameplayOrder> readyOrder();
  void prepareOrder();
  void serveOrder();
  void buySlot();

  // ---- Events

  // Has reached some of what there is to reach.
  void playEvent();
  void winRanking();
  void seeItsEnd();
  void buyPass();

  // ---- Accounts

  void signIn();
  // Another device knows nothing but the way to the backend.
  void changeDevice();
  void fetchProgress();
  void answerAtStart() override;
  // When the player is asked which.
  void takeOtherGame();
  void deleteAccount();

  // Until the town has nothing more to say.
  void settle();

  const Doing& doing;
};

}  // namespace mirrowen
