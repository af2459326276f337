#include <gtest/gtest.h>

#include "content/framework/ContentError.h"
#include "engine/TimeText.h"
#include "save/player/TokenShopModel.h"
#include "save/records/SaveRecords.h"
#include "save/records/board/GameplaySaveRecords.h"
#include "save/records/economy/CurrencySaveRecords.h"
#include "save/records/player/PlayerBehaviourSaveRecords.h"
#include "save/records/player/PlayerModelDto.h"
#include "support/FilledRecord.h"

namespace mirrowen {

TEST(SaveRecords, ComeBackWholeAndSurviveASecondSave) {
  for (const RecordType* type : saveRecords) {
    const Ref<VeskItem> original = filledRecord(*type);
    const std::vector<uint8_t> first = original->ToBuffer();
    const Ref<VeskItem> loaded = type->create();
    loaded->FromBuffer(first);
    EXPECT_EQ(describeRecord(*loaded), describeRecord(*original)) << type->name;
    EXPECT_EQ(loaded->ToBuffer(), first) << type->name;
  }
}

// A slot that an old version wrote is read, for the upgrade of the save, and is gone after the next save.
TEST(SaveRecords, ReadRetiredFieldsButNeverWriteThem) {
  CurrencyModelDto current;
  std::vector<uint8_t> save = current.ToBuffer();
  // A table with the one slot 1, gems, as version 0.21 wrote it.
  const std::vector<uint8_t> old = {12, 0, 0, 0, 8, 0, 8, 0, 0, 0, 4, 0, 8, 0, 0, 0, 0, 0, 0x28, 0x42};
  current.FromBuffer(old);
  EXPECT_EQ(current.m_gems, 42);
  EXPECT_EQ(current.ToBuffer(), save);
}

// Saves lie on worn cards and come from the cloud: whatever is damaged, the answer is a record or an error.
TEST(SaveRecords, DamageGivesAnErrorOrARecord) {
  for (const RecordType* type : {&PlayerModelDto::Record, &GameplayModelDto::Record}) {
    std::vector<uint8_t> save = filledRecord(*type)->ToBuffer();
    const auto read = [&](std::span<const uint8_t> bytes) {
      try {
        type->create()->FromBuffer(bytes);
      } catch (const ContentError&) {
      }
    };
    const size_t step = 1 + save.size() / 4000;
    for (size_t cut = 0; cut < save.size(); cut += step) read(std::span(save).first(cut));
    for (size_t at = 0; at < save.size(); at += step) {
      const uint8_t was = save[at];
      save[at] = uint8_t(was ^ (1 << at % 8));
      read(save);
      save[at] = uint8_t(~was);
      read(save);
      save[at] = was;
    }
  }
}

TEST(SaveRecords, TellTheVersionOfTheirLastSession) {
  PlayerModelDto player;
  EXPECT_EQ(player.ResolveVersionFromData(), "");
  player.m_behaviour = make<PlayerBehaviourModelDto>();
  player.m_behaviour->m_installSession = make<BehaviourSessionDto>();
  player.m_behaviour->m_installSession->m_version = "0.9.1";
  EXPECT_EQ(player.ResolveVersionFromData(), "0.9.1");
  for (const char* version : {"1.2.0", "1.3.0", "  "}) {
    player.m_behaviour->m_previousSessions.push_back(make<BehaviourSessionDto>());
    player.m_behaviour->m_previousSessions.back()->m_version = version;
  }
  EXPECT_EQ(player.ResolveVersionFromData(), "1.3.0");
}

// However far the device is from Greenwich.
TEST(TokenShop, KeepsItsDatesInUtc) {
  PlayerModelDto saved;
  TokenShopModel().SaveToDto(saved);
  PlayerModelDto read;
  read.FromBuffer(saved.ToBuffer());
  TokenShopModel again;
  again.Reset();
  again.LoadFromDto(read);
  EXPECT_EQ(toIsoText(again.DailyRefreshTime()), "2023-04-18T10:00:00Z");
  EXPECT_EQ(toIsoText(again.WeeklyRefreshTime()), "2023-04-18T10:00:00Z");
}

}  // namespace mirrowen
