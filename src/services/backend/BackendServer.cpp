/*
 * Plays the whole backend out of one SQLite file and a key file beside it. `answer` finds the
 * operation in `entries`, opens both files at first use, turns the ticket into a player where the
 * entry needs one, and runs the operation in one transaction, which is committed only when it
 * returns. Tickets live in memory, in `m_sessions`, while all else is in the tables. Device
 * identities, tokens and file addresses are stored encrypted and looked up by encrypting the
 * sought text again, so the same text must give the same result each time.
 */
#include "services/backend/BackendServer.h"

#include <algorithm>
#include <iterator>

#include "engine/Guid.h"
#include "engine/TimeText.h"

namespace mirrowen {

// `open` runs all of this at each opening, so each statement has to bear repeating. A table that
// exists stays as it is: a column added here doesn't reach files that already have the table. In
// `upload` the content is null until it has arrived, and `address` holds the ways in and the ways
// out, told apart by `isUpload`.
static constexpr const char* tables = R"(
create table if not exists player(
  id text primary key, created text, lastLogin text, deleted text, displayName text default '',
  avatar text default '', language text default '', isReachable integer default 0);
create table if not exists identity(
  kind text, secret text, player text, primary key(kind, secret)) without rowid;
create table if not exists socialAccount(name text primary key, id text);
create table if not exists socialToken(secret text primary key, account text, isLimited integer);
create table if not exists titleData(key text primary key, value text);
create table if not exists playerData(
  player text, key text, value text, updated text, isPublic integer, isReadOnly integer default 0,
  primary key(player, key)) without rowid;
create table if not exists statistic(
  name text, player text, value integer, primary key(name, player)) without rowid;
create table if not exists event(
  id integer primary key, player text, namespace text, name text, clientId text, payload text, received text);
create table if not exists file(player text, name text, content blob, primary key(player, name));
create table if not exists upload(player text, name text, content blob, primary key(player, name));
create table if not exists saves(player text primary key, count integer);
create table if not exists address(secret text primary key, player text, name text, isUpload integer);
create table if not exists giftLink(link text, player text, primary key(link, player)) without rowid;
)";

// A new operation asks for a signed-in player unless its entry says otherwise.
struct BackendServer::Entry {
  const char* name;
  Operation operation;
  bool needsPlayer = true;
};

// Upload and Download need no player, because the address in the request already leads to one
// player and one file.
const BackendServer::Entry BackendServer::entries[] = {
    {"Login", &BackendServer::Login, false},
    {"LinkIdentity", &BackendServer::LinkIdentity},
    {"UnlinkIdentity", &BackendServer::UnlinkIdentity},
    {"SocialNetworkLogin", &BackendServer::SocialNetworkLogin, false},
    {"ExecuteFunction", &BackendServer::ExecuteFunction},
    {"SetDisplayName", &BackendServer::SetDisplayName},
    {"SetAvatar", &BackendServer::SetAvatar},
    {"SetLanguage", &BackendServer::SetLanguage},
    {"RegisterForPush", &BackendServer::RegisterForPush},
    {"GetTime", &BackendServer::GetTime},
    {"GetTitleData", &BackendServer::GetTitleData},
    {"SetTitleData", &BackendServer::SetTitleData, false},
    {"GetPlayerData", &BackendServer::GetPlayerData},
    {"UpdatePlayerData", &BackendServer::UpdatePlayerData},
    {"UpdateStatistics", &BackendServer::UpdateStatistics},
    {"GetLeaderboard", &BackendServer::GetLeaderboard},
    {"GetSegments", &BackendServer::GetSegments},
    {"WriteEvents", &BackendServer::WriteEvents},
    {"InitiateFileUploads", &BackendServer::InitiateFileUploads},
    {"FinalizeFileUploads", &BackendServer::FinalizeFileUploads},
    {"AbortFileUploads", &BackendServer::AbortFileUploads},
    {"GetFiles", &BackendServer::GetFiles},
    {"SetFilesAside", &BackendServer::SetFilesAside},
    {"Upload", &BackendServer::Upload, false},
    {"Download", &BackendServer::Download, false},
};

// For refusals with status 400; others are thrown where they arise. As it never returns, a
// function that gives a result may end with it, as `ExecuteFunction` does.
[[noreturn]] static void refuse(int32_t code, std::string message) {
  throw BackendError{code, 400, "BadRequest", std::move(message), {}};
}

BackendServer::BackendServer(std::filesystem::path file, Json configuration)
    : m_file(std::move(file)), m_configuration(std::move(configuration)) {}

// What was encrypted with a key is lost without it.
void BackendServer::beginAnew() {
  // Both are let go before the files are renamed, since some systems don't rename a file that is
  // open.
  m_database.reset();
  m_secrets.reset();
  // SQLite's two side files go along: a log left behind could be taken for part of the new
  // database. The key goes too, so that the next one is made afresh.
  for (const char* ending : {"", "-wal", "-shm", ".key"}) {
    std::filesystem::path file = m_file, aside = m_file;
    std::error_code ignored;
    // The endings are added to copies, so `m_file` keeps its name: "game.db-wal" becomes
    // "game.db-wal.damaged". Not every one of these files has to exist, hence the ignored error.
    std::filesystem::rename(file += ending, aside += std::string(ending) + ".damaged", ignored);
  }
}

void BackendServer::open() {
  if (m_database) return;
  std::filesystem::path key = m_file;
  key += ".key";
  try {
    m_secrets.emplace(key);
  } catch (const std::system_error&) {
    // A system_error is a runtime_error too, so it has to be caught first. Trouble with reaching
    // the file is passed on, and only other errors with the key set the files aside.
    throw;
  } catch (const std::runtime_error&) {
    beginAnew();
    m_secrets.emplace(key);
  }
  // The database becomes the member only when its tables stand. If that fails, `m_database` stays
  // empty and the next call tries again.
  Database database(m_file);
  database.runAll(tables);
  m_database.emplace(std::move(database));
}

Json BackendServer::answer(const std::string& operation, const Json& request, DateTime now) {
  const auto entry = std::find_if(
      std::begin(entries), std::end(entries), [&](const Entry& e) { return e.name == operation; });
  // An unknown name is refused before any file is opened.
  if (entry == std::end(entries)) refuse(BackendError::InvalidRequest, "There is no " + operation);
  try {
    open();
    Call call{request, now, {}};
    if (entry->needsPlayer) {
      const auto session = m_sessions.find(request["Ticket"].text());
      if (session == m_sessions.end()) {
        throw BackendError{BackendError::NotAuthenticated, 401, "Unauthorized", "Not signed in", {}};
      }
      call.player = session->second;
    }
    // A refusal midway leaves by an exception and skips the commit, so an operation may write
    // first and check later.
    Database::Transaction transaction(*m_database);
    Json answer = (this->*entry->operation)(call);
    transaction.commit();
    return answer;
  } catch (const DamagedDatabase& e) {
    // The transaction and the operation's rows are gone by now, so nothing still uses the database
    // when it is closed. This call isn't repeated; the next one opens a new file.
    beginAnew();
    throw BackendError{BackendError::ServiceUnavailable, 503, "ServiceUnavailable", e.what(), {}};
  } catch (const std::runtime_error& e) {
    // A BackendError is no std::exception, so refusals pass by both handlers and reach the caller
    // as they are.
    throw BackendError{BackendError::ServiceUnavailable, 503, "ServiceUnavailable", e.what(), {}};
  }
}

// ---- Accounts

// Identities are secrets: whoever knows one gets into the account. They are only kept encrypted.
std::string BackendServer::identityOf(const Json& request) {
  const std::string kind = request["Kind"].text(), value = request["Identity"].text();
  if (value.empty()) refuse(BackendError::InvalidParams, "No identity");
  // A device is known by its encrypted identity. For any other kind the request brings a token
  // from `SocialNetworkLogin`, and the account behind it is the identity: that stays the same
  // although each login there makes a new token.
  if (kind == "Device") return m_secrets->Encrypt(value);
  Rows token = m_database->ask("select account from socialToken where secret = ?", m_secrets->Encrypt(value));
  if (!token.next()) refuse(BackendError::InvalidSocialNetworkToken, "Invalid token");
  return token.text(0);
}

// An empty text means nobody. The identity has to be in the form that `identityOf` gives.
std::string BackendServer::findPlayer(const std::string& kind, const std::string& identity) {
  Rows found = m_database->ask("select player from identity where kind = ? and secret = ?", kind, identity);
  return found.next() ? found.text(0) : std::string();
}

std::string BackendServer::createPlayer(DateTime now) {
  std::string id = Guid::unique().toString();
  // The id is what is left without the dashes, cut to 16 characters.
  std::erase(id, '-');
  id.resize(16);
  m_database->run("insert into player(id, created) values(?, ?)", id, toIsoText(now));
  return id;
}

// Each is dated on the day on which it is due: the game keeps it back until then. So those who came long ago
// get what was written since, too. One that then still waits for the player's progress is dated anew at each
// login, until it has come.
void BackendServer::writeLetters(const std::string& player, DateTime now) {
  Rows account = m_database->ask("select created from player where id = ?", player);
  // Stands in when the player has no row.
  DateTime created = now;
  if (account.next()) parseIsoText(account.text(0), created);
  const auto isHeldBack = [&](const Json::Member& letter) {
    if (letter.value["m_targetingConditions"].elements().empty()) return false;
    // Finds the letter if the player has it and the status text doesn't name it yet. The quotes
    // around the name keep "gift1" from being found in "gift10".
    Rows held = m_database->ask(
        "select * from playerData where player = ? and key = ? and not exists "
        "(select * from playerData where player = ? and key = 'inbox:MessagesStatus' and instr(value, ?))",
        player,
        "inboxMessage:" + letter.name,
        player,
        '"' + letter.name + '"');
    return held.next();
  };
  for (const Json::Member& letter : m_configuration["lettersToNewcomers"].members()) {
    const DateTime due = created + TimeSpan(letter.value["afterDays"].integer() * TimeSpan::TicksPerDay);
    if (due < now && !isHeldBack(letter)) continue;
    Json dated = Json::object();
    for (const Json::Member& part : letter.value.members()) {
      if (part.name != "afterDays") dated.set(part.name, part.value);
    }
    // For a player created on 1 March and three days, a login on 2 March writes 4 March. If the
    // letter is still held back on 6 March, it gets 6 March.
    dated.set("m_sentDate", toIsoText(std::max(due, now)));
    // A letter that comes out the same is left alone and keeps its `updated` time, so repeated
    // logins before the due day change nothing.
    m_database->run(
        "insert into playerData(player, key, value, updated, isPublic) values(?, ?, ?, ?, 0) "
        "on conflict do update set value = excluded.value, updated = excluded.updated "
        "where value <> excluded.value",
        player,
        "inboxMessage:" + letter.name,
        dated.write(),
        toIsoText(now));
  }
}

// By which others than its devices find the account; null without any.
Json BackendServer::signInOf(const std::string& player) {
  Rows found = m_database->ask("select kind from identity where kind <> 'Device' and player = ?", player);
  return found.next() ? Json(found.text(0)) : Json();
}

void BackendServer::link(const std::string& player, const std::string& kind, const std::string& identity) {
  // Any number of devices, but one member of each network.
  if (kind != "Device") m_database->run("delete from identity where kind = ? and player = ?", kind, player);
  // Kind and identity are the primary key, so one that belonged to another player moves over to
  // this one instead of standing there twice.
  m_database->run(
      "insert or replace into identity(kind, secret, player) values(?, ?, ?)", kind, identity, player);
}

// It takes a while until an account is gone; until then its devices can't begin anew.
void BackendServer::purgeDeleted(DateTime now) {
  // The times are compared as texts, which works because both come from `toIsoText`. For players
  // who aren't deleted the column is null, and a comparison with null never holds, so they stay.
  const std::string due = toIsoText(now - TimeSpan::fromMinutes(5));
  for (const char* table :
       {"identity", "playerData", "statistic", "event", "file", "saves", "upload", "address", "giftLink"}) {
    m_database->run(
        "delete from " + std::string(table) + " where player in (select id from player where deleted < ?)",
        due);
  }
  // Has to come last: the statements above find the players to clear in this table.
  m_database->run("delete from player where deleted < ?", due);
}

Json BackendServer::Login(const Call& call) {
  // Comes before the search for the player, so a device whose account has just been cleared can
  // begin anew in this same login.
  purgeDeleted(call.now);
  const std::string kind = call.request["Kind"].text();
  if (call.request["TitleId"].text().empty()) refuse(BackendError::InvalidTitleId, "No title");
  const std::string identity = identityOf(call.request);
  std::string player = findPlayer(kind, identity);
  const bool isNew = player.empty();
  if (isNew) {
    // Without the wish for a new account an unknown identity is refused, so the game can try a
    // sign-in without leaving a player behind.
    if (!call.request["CreateAccount"].boolean()) refuse(BackendError::AccountNotFound, "User not found");
    player = createPlayer(call.now);
    link(player, kind, identity);
  }
  // Comes before the player's data is read below, so that the answer already holds the letters.
  writeLetters(player, call.now);

  Rows account =
      m_database->ask("select lastLogin, deleted, displayName, avatar from player where id = ?", player);
  if (!account.next()) refuse(BackendError::AccountNotFound, "User not found");
  // From the mark until the purge the row still exists, and whoever signs in is refused rather
  // than given a new account.
  if (!account.isNull(1)) refuse(BackendError::AccountDeleted, "The account is being deleted");
  Json result = Json::object();
  result.set("PlayerId", player);
  result.set("EntityId", player + "T");
  result.set("EntityType", "title_player_account");
  // Read before the update further down, so this is the login before this one; a new player has
  // none.
  if (!account.isNull(0)) result.set("LastLogin", account.text(0));
  result.set("NewlyCreated", isNew);
  Json profile = Json::object();
  profile.set("DisplayName", account.text(2));
  profile.set("AvatarUrl", account.text(3));
  result.set("Profile", std::move(profile));
  // Whoever comes by another way stays: the device is tied to this account, and to no other.
  if (kind != "Device") link(player, "Device", m_secrets->Encrypt(call.request["Device"].text()));
  result.set("SignIn", signInOf(player));
  result.set("TitleData", titleData(call.now));
  result.set("PlayerData", playerData(player));
  m_database->run("update player set lastLogin = ? where id = ?", toIsoText(call.now), player);

  // Each login gets its own ticket, and those given out earlier aren't withdrawn here: several
  // devices can be signed in to one account at once.
  const std::string ticket = Guid::unique().toString();
  m_sessions[ticket] = player;
  result.set("Ticket", ticket);
  return result;
}

Json BackendServer::LinkIdentity(const Call& call) {
  const std::string kind = call.request["Kind"].text();
  const std::string identity = identityOf(call.request);
  const std::string owner = findPlayer(kind, identity);
  // With `Force` the check is passed over, and `link` takes the identity away from its owner.
  if (!owner.empty() && owner != call.player && !call.request["Force"].boolean()) {
    refuse(kind == "Device"          ? BackendError::LinkedDeviceAlreadyClaimed
           : kind == "SocialNetwork" ? BackendError::LinkedAccountAlreadyClaimed
                                     : BackendError::LinkedIdentifierAlreadyClaimed,
           "Another account has it");
  }
  // Leaves out the identity that is being linked, so linking the same one a second time isn't
  // refused.
  const bool hasOther = m_database
                            ->ask("select 1 from identity where kind = ? and player = ? and secret <> ?",
                                  kind,
                                  call.player,
                                  identity)
                            .next();
  // `link` would silently delete the other member of that network, so the caller has to ask for it
  // with `Force`. Devices may be many and are never refused here.
  if (hasOther && kind != "Device" && !call.request["Force"].boolean()) {
    refuse(BackendError::AccountAlreadyLinked, "The account has another one");
  }
  link(call.player, kind, identity);
  return signInOf(call.player);
}

// Removes all that the player has of this kind, so for "Device" every device goes. The answer is
// null when no other way to sign in is left.
Json BackendServer::UnlinkIdentity(const Call& call) {
  const int64_t removed = m_database->run(
      "delete from identity where kind = ? and player = ?", call.request["Kind"].text(), call.player);
  if (removed == 0) refuse(BackendError::AccountNotLinked, "Account not linked");
  return signInOf(call.player);
}

// The social network has its members here as well. It knows them by name, and vouches for them with a token.
Json BackendServer::SocialNetworkLogin(const Call& call) {
  const std::string name = call.request["Name"].text();
  if (name.empty()) refuse(BackendError::InvalidParams, "No name");
  // The first login under a name makes the account, later ones keep its id. Either way the row
  // exists afterwards, which is why the result of `next` isn't looked at below.
  m_database->run(
      "insert or ignore into socialAccount(name, id) values(?, ?)", name, Guid::unique().toString());
  Rows account = m_database->ask("select id from socialAccount where name = ?", name);
  account.next();
  const std::string token = Guid::unique().toString();
  // The table gets the encrypted token, and the caller the plain one. `identityOf` encrypts what
  // it is shown and finds the account by that.
  m_database->run("insert into socialToken(secret, account, isLimited) values(?, ?, ?)",
                  m_secrets->Encrypt(token),
                  account.text(0),
                  int64_t(call.request["IsLimited"].boolean()));
  Json result = Json::object();
  result.set("UserId", account.text(0));
  result.set("Token", token);
  result.set("Nonce", call.request["Nonce"].text());
  return result;
}

Json BackendServer::ExecuteFunction(const Call& call) {
  const std::string name = call.request["Function"].text();
  if (name == "GiftLinkRewardTrigger") return runGiftLink(call, call.request["Parameters"]);
  if (name == "DeletePlayerAccount") {
    // Only sets the mark. Logins are refused from now on, and the first login by anybody more than
    // five minutes later clears the data away.
    m_database->run("update player set deleted = ? where id = ?", toIsoText(call.now), call.player);
    return "OK";
  }
  if (name == "GenerateGameAccountToken") return Guid::unique().toString();
  refuse(BackendError::InvalidRequest, "There is no function " + name);
}

// This and the two setters after it overwrite one column and give back nothing. Login hands out
// the name and the avatar again, but not the language.
Json BackendServer::SetDisplayName(const Call& call) {
  m_database->run(
      "update player set displayName = ? where id = ?", call.request["DisplayName"].text(), call.player);
  return {};
}

Json BackendServer::SetAvatar(const Call& call) {
  m_database->run("update player set avatar = ? where id = ?", call.request["AvatarUrl"].text(), call.player);
  return {};
}

Json BackendServer::SetLanguage(const Call& call) {
  m_database->run(
      "update player set language = ? where id = ?", call.request["Language"].text(), call.player);
  return {};
}

// There is nobody to send messages; the token isn't needed.
Json BackendServer::RegisterForPush(const Call& call) {
  m_database->run("update player set isReachable = 1 where id = ?", call.player);
  return {};
}

// ---- Files

int64_t BackendServer::countSaves(const std::string& player) {
  Rows saves = m_database->ask("select count from saves where player = ?", player);
  // A player's row comes with the first finished upload; until then the count is 0.
  return saves.next() ? saves.integer(0) : 0;
}

// Whoever says which files are known replaces no others.
Json BackendServer::InitiateFileUploads(const Call& call) {
  // Two devices both know of 4 saves. The first finishes an upload, which makes it 5, and the
  // second, which still says 4, is refused. A request without "Saves" skips this check.
  if (call.request.has("Saves") && call.request["Saves"].integer() != countSaves(call.player))
    refuse(BackendError::EntityFilesHaveChanged, "Another device has saved since");
  Json addresses = Json::object();
  for (const Json& name : call.request["Names"].elements()) {
    // A row that is already there is ignored and counts as 0, so each name can have just one
    // upload under way. `FinalizeFileUploads` or `AbortFileUploads` makes the name free again.
    const int64_t begun =
        m_database->run("insert or ignore into upload(player, name) values(?, ?)", call.player, name.text());
    if (begun == 0) refuse(BackendError::EntityFileOperationPending, "Files are still being uploaded");
    // Only this answer holds the plain address, as the table gets it encrypted. It can't be asked
    // for again later.
    const std::string secret = Guid::unique().toString();
    m_database->run("insert into address(secret, player, name, isUpload) values(?, ?, ?, 1)",
                    m_secrets->Encrypt(secret),
                    call.player,
                    name.text());
    addresses.set(name.text(), secret);
  }
  return addresses;
}

// By the addresses that they went to: another device may have begun anew since.
Json BackendServer::FinalizeFileUploads(const Call& call) {
  for (const Json::Member& file : call.request["Addresses"].members()) {
    // Copies the content over the stored file of that name. Nothing is copied, and the call
    // refused, if the address is unknown, was made for fetching, or has had no content sent to it.
    const int64_t stored = m_database->run(
        "insert or replace into file(player, name, content)"
        " select player, name, content from upload join address using(player, name)"
        " where secret = ? and isUpload = 1 and content is not null",
        m_secrets->Encrypt(file.value.text()));
    if (stored == 0) refuse(BackendError::InvalidRequest, file.name + " was not uploaded");
    // Only after the copy, since this deletes the row that the content was copied from.
    forgetUpload(call.player, file.name);
  }
  // One step for each call, however many files it finishes: the first makes it 1.
  m_database->run("insert into saves(player, count) values(?, 1) on conflict do update set count = count + 1",
                  call.player);
  Json result = Json::object();
  // The device sends this number as "Saves" with its next upload.
  result.set("Saves", countSaves(call.player));
  return result;
}

Json BackendServer::AbortFileUploads(const Call& call) {
  // A name without an upload under way is passed over, so aborting twice does no harm.
  for (const Json& name : call.request["Names"].elements()) forgetUpload(call.player, name.text());
  return {};
}

// And the address that led there.
void BackendServer::forgetUpload(const std::string& player, const std::string& name) {
  m_database->run("delete from upload where player = ? and name = ?", player, name);
  // Addresses for fetching the same file stay, since they lead to the stored content and not to
  // the upload.
  m_database->run("delete from address where player = ? and name = ? and isUpload", player, name);
}

Json BackendServer::GetFiles(const Call& call) {
  // The last ones hold on: another device of the player, or this one, may still be fetching from there.
  constexpr int most = 100;
  // Row numbers run through the addresses of all players. If the highest is 250, this player's
  // addresses for fetching up to 150 go, even when most of the newer ones belong to others.
  m_database->run(
      "delete from address where player = ? and isUpload = 0"
      " and rowid <= (select max(rowid) from address) - ?",
      call.player,
      most);
  Json addresses = Json::object();
  // The loop writes to `address` and not to `file`, so the rows that it is reading don't change
  // under it.
  Rows files = m_database->ask("select name from file where player = ?", call.player);
  while (files.next()) {
    const std::string secret = Guid::unique().toString();
    m_database->run("insert into address(secret, player, name, isUpload) values(?, ?, ?, 0)",
                    m_secrets->Encrypt(secret),
                    call.player,
                    files.text(0));
    addresses.set(files.text(0), secret);
  }
  Json result = Json::object();
  result.set("Files", std::move(addresses));
  result.set("Saves", countSaves(call.player));
  return result;
}

// They make room for others, and customer support may still save them.
Json BackendServer::SetFilesAside(const Call& call) {
  for (const Json& name : call.request["Names"].elements()) {
    // "save" becomes "save.damaged" and replaces one that was set aside under that name before.
    // `GetFiles` still lists it under the new name.
    m_database->run("update or replace file set name = name || '.damaged' where player = ? and name = ?",
                    call.player,
                    name.text());
  }
  return {};
}

Json BackendServer::Upload(const Call& call) {
  const std::string content = call.request["Content"].text();
  // The address alone decides whose upload gets the content, and a second one before the finish
  // overwrites the first. After the finish or an abort the address is gone and nothing is stored.
  const int64_t stored = m_database->run(
      "update upload set content = ? from address where secret = ? and isUpload = 1"
      " and upload.player = address.player and upload.name = address.name",
      Blob{content},
      m_secrets->Encrypt(call.request["Address"].text()));
  if (stored == 0) refuse(BackendError::NotAuthorized, "The address doesn't hold");
  return {};
}

Json BackendServer::Download(const Call& call) {
  // An address stands for a player and a name, not for a certain content: if the file is replaced
  // in the meantime, the same address gives the new one.
  Rows file = m_database->ask(
      "select content from file join address using(player, name) where secret = ? and isUpload = 0",
      m_secrets->Encrypt(call.request["Address"].text()));
  // This also happens when the file has been set aside since, as its name no longer fits the
  // address.
  if (!file.next()) refuse(BackendError::NotAuthorized, "The address doesn't hold");
  return file.text(0);
}

}  // namespace mirrowen
