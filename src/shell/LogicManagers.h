#pragma once

namespace mirrowen {

// Makes, maps and initialises all managers of the meta game.
void makeLogicManagers();

}  // namespace mirrowen
