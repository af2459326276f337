#pragma once

#include <functional>
#include <vector>

#include "engine/Event.h"
#include "engine/Time.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class PopupInstance;

// What the meta game is busy with, as flags.
enum class MetaIdleFlags : int32_t {
  None = 1,  // never raised
  Idle = 2,  // always raised
  MetaReload = 4,
  Popups = 8,
  ProgressionQueue = 16,
  Cutscenes = 32,
  Ads = 64,
  Core = 128,  // a board is open
  LiveOps = 256,
  IAP = 512,
  ActiveTutorial = 1024,
  PendingImmediateDownload = 2048,
  PendingChainedTutorial = 4096,
  RewardUIQueue = 8192,
  Tutorial = ActiveTutorial | PendingChainedTutorial,
  All = -1,
};
constexpr MetaIdleFlags operator|(MetaIdleFlags a, MetaIdleFlags b) {
  return MetaIdleFlags(int32_t(a) | int32_t(b));
}
constexpr bool hasAny(MetaIdleFlags flags, MetaIdleFlags wanted) {
  return (int32_t(flags) & int32_t(wanted)) != 0;
}

// Knows what goes on at this moment.
class IMetaUsageFlagsProvider {
 public:
  virtual MetaIdleFlags GetMetaIdleFlags() const = 0;

 protected:
  ~IMetaUsageFlagsProvider() = default;
};

// Gives the screen to one thing at a time: a tutorial, an event, a reload. Whoever wants it says what to do
// then:
//
//   priorities->WhenQuiet(*this, 0, MetaIdleFlags::Idle, [this] { showSurvey(); });
//
// Who needs it for longer, or has to know how it stands, asks for a promise and disposes of it in the end.
//
// The highest priority goes first, as soon as the game is busy with nothing but what the promise accepts. A
// turn ends when its owner disposes of the promise, when the game gets busy with something else, and after
// five seconds.
//
// It also knows how much the game has told by itself. Three screens are enough before one can play: whatever
// has time waits until the player is back from a board, or has looked around for a while.
class MetaPriorityManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  class Promise final : public Object {
   public:
    Promise(Object& owner, int32_t priority, MetaIdleFlags acceptable, MetaIdleFlags notFlags)
        : owner(&owner), priority(priority), metaIdleFlags(acceptable), notFlags(notFlags) {}

    const Weak<Object> owner;
    const int32_t priority;
    const MetaIdleFlags metaIdleFlags, notFlags;

    // F(Promise&), at once when it is ready already.
    template <class F>
    void OnReady(const Object& listener, F handler) {
      if (m_isReady && !m_isDisposed) return handler(*this);
      if (mayListen()) m_onReady.add(listener, std::move(handler));
    }
    Event<Promise&> onDispose;

    bool IsReady() const { return m_isReady; }
    // When its turn began.
    DateTime ReadyTimeStamp() const { return m_readyTime; }
    // Also when its owner is gone.
    bool IsDisposed() const { return m_isDisposed || !owner; }
    void Dispose();

   private:
    friend class MetaPriorityManager;

    bool mayListen() const;
    bool fits(MetaIdleFlags busy) const;
    void setReady(DateTime now);

    bool m_isReady = false, m_isDisposed = false;
    DateTime m_readyTime;
    Event<Promise&> m_onReady;
  };

  void Initialize() override {}
  void Destroy() override;

  // An owner who has one that waits gets that again, as it is.
  Ref<Promise> CreatePromise(Object& owner,
                             int32_t priority,
                             MetaIdleFlags acceptable,
                             MetaIdleFlags notFlags);
  // A turn that is over as soon as it is used. An owner who waits already goes on waiting, for what he asked
  // for first.
  void WhenQuiet(Object& owner, int32_t priority, MetaIdleFlags acceptable, std::function<void()> use);
  // With which he waits; null when he doesn't.
  Ref<Promise> GetPromiseForOwner(const Object& owner) const;
  const Ref<Promise>& ActivePromise() const { return m_activePromise; }
  const std::vector<Ref<Promise>>& QueuedObjects() const { return m_promises; }

  // Nobody gets a turn before.
  void Activate(IMetaUsageFlagsProvider& provider) { m_usageFlagsProvider = &provider; }
  // Each frame.
  void Update();

  // Whether so many more screens are welcome now. They are none on a board. What the player has won needs no
  // room of its own: in town there is always time for 0.
  bool MayTell(int32_t screens = 1) const;
  // The same, and then nobody else has time for his until the player has played.
  bool TryTellAlone();

  MetaIdleFlags GetMetaIdleFlags() const;
  // Nothing goes on but that.
  bool IsQuiet(MetaIdleFlags besides = MetaIdleFlags::Idle) const;
  // When something last did, by the steady clock.
  TimeSpan LastBusy() const { return m_lastBusy; }
  // All of them.
  bool AreProcessesRunning(MetaIdleFlags flags) const;

 private:
  static constexpr int32_t MostScreens = 3;

  void activate(const Ref<Promise>& promise);
  void countScreens(MetaIdleFlags busy);
  bool hasLookedAround() const;

  Ref<Promise> m_activePromise;
  std::vector<Ref<Promise>> m_promises;  // the highest priority first
  Weak<IMetaUsageFlagsProvider> m_usageFlagsProvider;
  int32_t m_told = 0;
  bool m_isOnBoard = false;
  Weak<PopupInstance> m_lastPopup;
  TimeSpan m_lastBusy, m_turnBegan;
};

}  // namespace mirrowen
