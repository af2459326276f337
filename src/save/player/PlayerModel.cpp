#include "save/player/PlayerModel.h"

namespace mirrowen {

PlayerModel::PlayerModel() {
  AddSubModel(currency);
  AddSubModel(timers);
}

}  // namespace mirrowen
