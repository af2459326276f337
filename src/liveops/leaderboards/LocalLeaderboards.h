#pragma once

#include <optional>

#include "engine/Random.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "liveops/leaderboards/LocalLeaderboard.h"

namespace mirrowen {

// All rankings against made-up opponents, which are saved with the boards. Whoever asks for one gets it as he
// would from a server: a moment later, and only while there is a connection, since opponents play by the
// server's clock.
class LocalLeaderboards final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  explicit LocalLeaderboards(Random chance = Random::unpredictable()) : m_chance(chance) {}

  // Scores or places may have changed, or how the player is called.
  Event<ILeaderboard&> onLeaderboardUpdate;

  void Initialize() override;
  void UnsubscribeFromEvents() override { onLeaderboardUpdate.clear(); }
  void Destroy() override;

  // Null for one that nobody has joined.
  LocalLeaderboard* Find(const std::string& id) const;
  void SetScore(const std::string& id, int64_t score);

  // The player joins, against opponents drawn for him.
  Request<Ref<ILeaderboard>> Enlist(const LocalLeaderboardDefinition& definition,
                                    DateTime start,
                                    DateTime end);
  // As it stands now.
  Request<Ref<ILeaderboard>> Load(const std::string& id);
  // As it stands now, and the player's score with it.
  Request<Ref<ILeaderboard>> Complete(const std::string& id);
  // One that should be there and isn't, as if the player had joined at that time.
  void Restore(const std::string& id,
               const LocalLeaderboardDefinition& definition,
               DateTime start,
               DateTime end,
               DateTime joined);
  // All others are over.
  void KeepOnly(const std::vector<std::string>& ids);

 private:
  using Answer = Request<Ref<ILeaderboard>>;

  // Empty without a connection.
  Async<std::optional<DateTime>> connect();
  Async<> enlist(Answer request, const LocalLeaderboardDefinition& definition, DateTime start, DateTime end);
  Async<> load(Answer request, std::string id, bool isLast);
  LocalLeaderboard& add(const LocalLeaderboardDefinition& definition, const Ref<LocalLeaderboardDto>& record);
  void save();
  void onChanged(LocalLeaderboard& leaderboard);

  Random m_chance;
  std::vector<Ref<LocalLeaderboard>> m_leaderboards;
};

}  // namespace mirrowen
