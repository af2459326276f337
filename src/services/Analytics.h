#pragma once

#include <any>
#include <optional>
#include <string>
#include <vector>

#include "engine/Guid.h"
#include "engine/Json.h"
#include "engine/Time.h"
#include "engine/TimeText.h"
#include "foundation/Engine.h"
#include "foundation/Injection.h"

namespace mirrowen {

// Whoever has something to tell about how the game is played says
//
//   track(SlotPurchasedEvent{2, 50, "gems"});
//
// and forgets it. A new kind of event is a struct in AnalyticsEvents.h.

// How much of the game is told along with an event; each takes in what those before it do.
enum class AnalyticsContext : uint8_t {
  Nothing,      // only the outside services are to know it
  Session,      // when and where, which versions, how fast; the board on the screen
  Progression,  // how far the player is, and which live events run
  Wallet,       // what the player owns
  WalletDiff,   // what the event has changed there
  Board,        // what lies on the board, and what happened there since that was last told
};

// 0.99 as a double is 0.99, and not 0.9900000095367432.
double withoutNoise(float number);

// As the backend wants a value: what is missing, an empty text too, is null. Where an empty text means
// something, it is an optional one, or a Json already.
template <class T>
Json toAnalytics(const T& value) {
  if constexpr (std::is_same_v<T, Json>) {
    return value;
  } else if constexpr (std::is_same_v<T, std::optional<std::string>>) {
    return value ? Json(*value) : Json();
  } else if constexpr (requires { value.toJson(); }) {
    return value.toJson();
  } else if constexpr (std::is_same_v<T, std::string>) {
    return value.empty() ? Json() : Json(value);
  } else if constexpr (std::is_same_v<T, DateTime>) {
    return toIsoText(value);
  } else if constexpr (std::is_same_v<T, float>) {
    return withoutNoise(value);
  } else if constexpr (requires { value.has_value(); }) {
    return value ? toAnalytics(*value) : Json();
  } else if constexpr (requires { value.begin(); }) {
    Json list = Json::list();
    for (const auto& element : value) list.add(toAnalytics(element));
    return list;
  } else {
    return value;
  }
}

struct AnalyticsParameter {
  enum When { Always, IfKnown };
  template <class T>
  AnalyticsParameter(std::string_view key, const T& value, When when = Always)
      : key(key), value(toAnalytics(value)), when(when) {}

  std::string_view key;
  Json value;
  When when;
};
Json toJson(std::initializer_list<AnalyticsParameter> parameters);
// One text of several, with commas between them; never null.
Json joined(const std::vector<std::string>& texts);

// The last line of an event, or of a record that events hold: the keys of its values, in the order in which
// they are sent. Members without a key are for the outside services.
#define ANALYTICS_RECORD(...) \
  Json toJson() const { return ::mirrowen::toJson({__VA_ARGS__}); }
#define ANALYTICS_EVENT(name, context, ...) \
  ANALYTICS_NAME(name, context)             \
  ANALYTICS_RECORD(__VA_ARGS__)
// For an event whose keys are another's, from which it derives.
#define ANALYTICS_NAME(name, context)                 \
  static constexpr std::string_view EventName = name; \
  static constexpr AnalyticsContext EventContext = AnalyticsContext::context;

// An event on its way.
class AnalyticsEventData final : public Object {
 public:
  template <class T>
  explicit AnalyticsEventData(T event, std::string boardId = {})
      : eventName(T::EventName),
        context(T::EventContext),
        boardId(std::move(boardId)),
        parameters(event.toJson()),
        m_event(std::move(event)) {}

  const std::string_view eventName;
  const AnalyticsContext context;
  // The board that it is about; empty away from all. Settled with the session.
  std::string boardId;
  DateTime timeStamp;  // UTC
  Json parameters;
  // Of its moment, for the dispatcher.
  Json session;

  // Null for an event of another kind.
  template <class T>
  const T* as() const {
    return std::any_cast<T>(&m_event);
  }

 private:
  const std::any m_event;
};

class IAnalytics {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;
  virtual void SubmitEvent(const Ref<AnalyticsEventData>& event) = 0;

 protected:
  ~IAnalytics() = default;
};

// Whether the backend knows the player.
bool isOnline();

// The board is the one on the screen, unless another is named.
template <class T>
void track(T event, std::string boardId = {}) {
  if (auto* analytics = Injection::Get<IAnalytics>())
    analytics->SubmitEvent(make<AnalyticsEventData>(std::move(event), std::move(boardId)));
}

// What one action of the player leads to belongs together: the events tracked while this lives share an id. A
// local variable, and none in a coroutine that waits.
class AnalyticsEventGroupScope {
 public:
  // With an id of its own, or that of something that goes on after a while.
  explicit AnalyticsEventGroupScope(const std::string& id = "") {
    s_ids.push_back(id.empty() ? Guid::unique().toString() : id);
  }
  ~AnalyticsEventGroupScope() { s_ids.pop_back(); }
  AnalyticsEventGroupScope(const AnalyticsEventGroupScope&) = delete;
  AnalyticsEventGroupScope& operator=(const AnalyticsEventGroupScope&) = delete;

  // Of the innermost; empty outside of all.
  static std::string TryGetScopeId() { return s_ids.empty() ? std::string() : s_ids.back(); }

 private:
  static inline std::vector<std::string> s_ids;
};

}  // namespace mirrowen
