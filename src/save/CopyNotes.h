#pragma once

#include <string>

namespace mirrowen {

class ProviderStorage;
struct UserDataValue;

// What this device remembers about the copies of its game in the cloud. Each copy has a name of its own,
// which stays with the game that goes on from it.
class CopyNotes final {
 public:
  CopyNotes();

  // The game here may take the place of this copy: it goes on from it, or the player gave the copy up for it,
  // or it was the last that was sent, and the answer was lost. But who was killed while another game came may
  // have noted that copy, and still have the former game.
  bool isKnown(const std::string& copy, const std::string& game) const;
  std::string nextName() const;
  // When the last copy has arrived, or was looked at: a phone that is made of a backup of this one draws its
  // own.
  void drawNextName(const std::string& last, const std::string& origin = {});
  // A name is ID/ORIGIN. The latter is the ID of the copy with which the game last came from another device:
  // whatever happened to other copies, the game goes on from that one.
  static std::string idOf(const std::string& copy);
  static std::string originOf(const std::string& copy);

  // What the game here was like when its last copy arrived.
  bool hasArrived(const std::string& state) const;
  void setArrived(const std::string& state);

  // Some copies have to be taken by every device, and stay in the cloud until one from here arrives.
  bool isTaken(const std::string& copy) const;
  void setTaken(const std::string& copy);
  void forgetTaken();

  // The account whose game is on this device, which may have come to another one since.
  std::string owner() const;
  void setOwner(const std::string& account);

  // Customer support's order to take the cloud's progress: the backend hears later that this was done, or
  // never.
  bool isDone(const UserDataValue& order) const;
  void setDone(const UserDataValue& order);

 private:
  ProviderStorage& m_storage;
};

}  // namespace mirrowen
