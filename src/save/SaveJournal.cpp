#include "save/SaveJournal.h"

#include <algorithm>

#include "engine/Clock.h"
#include "foundation/Injection.h"
#include "foundation/MoravelSettings.h"
#include "save/ModelManager.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"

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

// What a player would miss.
static std::string stateOf(PlayerModel& player) {
  std::string state = std::to_string(player.CurrentPlayerLevel()) + " " + player.CurrentStoryAddress();
  for (const CurrencyId currency :
       {CurrencyId::Coins, CurrencyId::Gems, CurrencyId::Experience, CurrencyId::Energy}) {
    state += " " + std::to_string(player.currency.GetValue(currency));
  }
  return state;
}

static std::string stateOf(GameplayModel& gameplay) {
  std::vector<std::string> items;
  for (const Ref<GameEntityDto>& item : gameplay.boards().defaultBoard().grid().GetEntityDto()) {
    const std::vector<uint8_t> bytes = item->ToBuffer();
    items.emplace_back(bytes.begin(), bytes.end());
  }
  std::ranges::sort(items);
  std::string state;
  for (const std::string& item : items) state += item;
  return state;
}

void SaveJournal::Update() {
  note("Player", stateOf(*m_models.find<PlayerModel>()));
  note("Gameplay", stateOf(*m_models.find<GameplayModel>()));
}

// When a state has lasted for a while, that is written too: the end of the file tells when the game was
// killed.
void SaveJournal::note(const std::string& name, const std::string& state) {
  const double now = Injection::Get<Clock>()->steadyNow().totalSeconds();
  const size_t number = std::hash<std::string>()(state);
  if (m_states.contains(name) && m_states[name] == number && now - m_lastTime < 0.1) return;
  m_states[name] = number;
  m_lastTime = now;
  m_file << now << ' ' << name << ' ' << number << std::endl;
}

}  // namespace mirrowen
