#pragma once

// From now on the first read of each file takes so long, and each time that something must be on the disk.
// Who has asked for a file in advance finds it there by then.
void slowDownDisk(double milliseconds);
