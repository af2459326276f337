/*
 * Keeps a running text log of what three saved models hold, reduced to one hash per model. The
 * stateOf overloads turn chosen parts of a model into a byte string; Update hashes those strings
 * and compares the result with the last line written. The models must be registered before Open,
 * since the constructor calls Update at once and that dereferences what it finds.
 */
#include "save/SaveJournal.h"

#include <algorithm>

#include "engine/Clock.h"
#include "foundation/Injection.h"
#include "foundation/MoravelSettings.h"
#include "save/ModelManager.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "save/registry/RegistryModel.h"

namespace mirrowen {

Ref<SaveJournal> SaveJournal::Open(const ModelManager& models) {
  const auto* settings = Injection::Get<MoravelSettings>();
  const std::string file = settings ? settings->GetText("saves.journal") : std::string();
  return file.empty() ? nullptr : Ref<SaveJournal>::adopt(new SaveJournal(models, file));
}

SaveJournal::SaveJournal(const ModelManager& models, const std::string& file)
    : m_models(models), m_file(file, std::ios::app) {
  m_file << "start\n";
  Update();
}

static std::string bytesOf(const VeskItem& record) {
  const std::vector<uint8_t> bytes = record.ToBuffer();
  return {bytes.begin(), bytes.end()};
}

// What a player would miss.
static std::string stateOf(PlayerModel& player) {
  std::string state = std::to_string(player.CurrentPlayerLevel()) + " " + player.CurrentStoryAddress();
  for (const CurrencyId currency :
       {CurrencyId::Coins, CurrencyId::Gems, CurrencyId::Experience, CurrencyId::Energy}) {
    state += " " + std::to_string(player.currency.GetValue(currency));
  }
  PlayerModelDto rest;
  player.mapUpgrades.SaveToDto(rest);
  player.monetisation.SaveToDto(rest);
  player.pendingMetaRewardsModel.SaveToDto(rest);
  return state + bytesOf(rest);
}

static std::string stateOf(GameplayModel& gameplay) {
  BoardModel& board = gameplay.boards().defaultBoard();
  std::vector<std::string> items;
  for (const Ref<GameEntityDto>& item : board.grid().GetEntityDto()) items.push_back(bytesOf(*item));
  // Sorted by their bytes, so the same items listed in another order give the same hash.
  std::ranges::sort(items);
  std::string state;
  for (const std::string& item : items) state += item;
  return state + bytesOf(*board.inventory().SaveToDto()) + bytesOf(*board.itemQueue().SaveToDto()) +
         bytesOf(*board.orders().SaveToDto());
}

static std::string stateOf(RegistryModel& registry) {
  RegistryModelDto rest;
  registry.liveOps.SaveToDto(rest);
  registry.monetisation.SaveToDto(rest);
  return bytesOf(rest);
}

// When a state has lasted for a while, that is written too: the end of the file tells when the game was
// killed.
void SaveJournal::Update() {
  std::string states;
  const auto add = [&](auto& model) {
    states +=
        " " + std::string(model.name()) + "=" + std::to_string(std::hash<std::string>()(stateOf(model)));
  };
  add(*m_models.find<PlayerModel>());
  add(*m_models.find<GameplayModel>());
  add(*m_models.find<RegistryModel>());
  const double now = Injection::Get<Clock>()->steadyNow().totalSeconds();
  // A changed state is written at once, a lasting one only after 0.1 seconds: following a line at
  // 12.00, the same states are skipped at 12.05 and written at 12.15. The first call gets through
  // because m_states starts empty.
  if (m_states == states && now - m_lastTime < 0.1) return;
  m_states = states;
  m_lastTime = now;
  // std::endl flushes, so the line has left the stream's buffer before Update returns, and "start"
  // goes out with the first one.
  m_file << now << states << std::endl;
}

}  // namespace mirrowen
