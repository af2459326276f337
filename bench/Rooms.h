#pragma once

#include <string_view>

// Prints what each room of the game costs; takes some minutes.
void measureRooms();
// Adds to a file of notes how a start goes whose command was given at that moment. Where `how` is "slow", so
// is the disk; "changed" is the first since much was done in town; after one that is "away", the window is
// minimised for a while.
void measureStart(const char* notes, const char* command, std::string_view how);
