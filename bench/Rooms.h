#pragma once

// Prints what each room of the game costs; takes some minutes.
void measureRooms();
// Adds to a file of notes how a start goes whose command was given at that moment.
void measureStart(const char* notes, const char* command);
