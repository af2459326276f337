#pragma once

// Prints what each room of the game costs; takes some minutes.
void measureRooms();
