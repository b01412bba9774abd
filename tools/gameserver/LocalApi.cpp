/*
 * Answers the game's calls from JSON accounts, one for each device. Answer opens and parses the
 * body, Carry takes the three calls that need no session and otherwise turns the cookie into an
 * account, and CarryForPlayer runs the handler from kCalls. Handlers change a copy in memory,
 * which is written back only after they return. The sessions, filled by Login and read by later
 * calls, also hold the last answer, so that a repeated transaction is not carried out twice.
 */
#include "tools/gameserver/LocalApi.h"

#include <algorithm>

#include "engine/system/Error.h"
#include "foundation/DateTime.h"
#include "foundation/json/JsonReader.h"
#include "foundation/random/Guid.h"
#include "foundation/text/Text.h"
#include "webapi/WebAPIEncDec.h"

using engine::WebAnswer;
using WebApiManagerLib::WebAPIEncDec;

namespace {

constexpr std::string_view kCookie = "session=";
constexpr size_t kLongestDeviceId = 100;
constexpr int kVideosPerDay = 2;
constexpr int kMostOfAnOffer = 100;

// What the game shows instead of an answer.
struct Refusal {
  // Thrown from any depth of a call and turned into an ordinary answer by Answer. It is no
  // std::exception, so it needs the catch of its own there.
  std::string error;
  std::string message;
};

// A missing field and one of another type both give "", so callers need one check for both.
std::string TextOf(const Json& body, std::string_view name) {
  const auto found = body.find(name);
  return found != body.end() && found->is_string() ? found->get<std::string>() : "";
}

// Only whole numbers count: a missing field, 1.5 or "3" in quotes gives 0.
int64_t NumberOf(const Json& body, std::string_view name) {
  const auto found = body.find(name);
  return found != body.end() && found->is_number_integer() ? found->get<int64_t>() : 0;
}

// The first header of that name wins, and an absent one reads as empty.
std::string HeaderOf(const engine::WebCall& call, std::string_view wanted) {
  for (const auto& [name, value] : call.headers) {
    if (EqualIgnoringCase(name, wanted)) return value;
  }
  return {};
}

// Cookies are parted by "; ", hence the trimming: "a=1; session=xyz" gives "xyz". No session
// cookie gives an empty text.
std::string SessionCookie(std::string_view cookies) {
  for (const std::string_view cookie : Split(cookies, ";")) {
    if (Trim(cookie).starts_with(kCookie)) return std::string(Trim(cookie).substr(kCookie.size()));
  }
  return {};
}

// --- the calls of a player who has logged in; each may change the account ---

struct PlayerCall {
  // Refers to the copy that CarryForPlayer holds. A handler just changes it; saving is the
  // caller's work.
  Json& account;
  const Json& body;
  bool inJapanese;
};

Json Currencies(const Json& account) {
  return {{"emerald", account["emerald"]}, {"gold", account["gold"]}, {"scale", account["scale"]}};
}

Json GetAll(const PlayerCall& call) {
  // A copy, so that "now" goes to the game but not into the saved account.
  Json all = call.account;
  all["now"] = DateTime::UtcNow().ToString();
  return all;
}

Json Nothing(const PlayerCall&) { return Json::object(); }

Json RewardVideo(const PlayerCall& call) {
  Json& account = call.account;
  const DateTime now = DateTime::UtcNow();
  const auto last = DateTime::Parse(TextOf(account, "ad_last_view_at"));
  int64_t count = NumberOf(account, "ad_last_view_count");
  // The day runs from the last rewarded video, not from midnight. A date that is missing or
  // unreadable starts the count anew.
  if (!last || now - *last >= DateTime::kTicksPerDay) count = 0;
  // With two videos a day, counts 0 and 1 still pay. A third call leaves the account as it is,
  // date included, so asking again does not lengthen the wait.
  if (count >= kVideosPerDay) return Currencies(account);

  account["ad_last_view_at"] = now.ToString();
  account["ad_last_view_count"] = count + 1;
  account["emerald"] = NumberOf(account, "emerald") + 1;
  Json answer = Currencies(account);
  answer["title"] = call.inJapanese ? "ごほうび" : "Reward";
  answer["msg"] = call.inJapanese ? "エメラルドを1個もらいました。" : "You got an emerald.";
  return answer;
}

Json RewardOffer(const PlayerCall& call) {
  Json& account = call.account;
  const std::string item = TextOf(call.body, "item_id");
  const int64_t quantity = NumberOf(call.body, "quantity");
  const std::string request = TextOf(call.body, "request_id");
  const bool isCurrency = item == "emerald" || item == "gold" || item == "scale";
  // NumberOf gives 0 for a missing quantity, which is refused here with the rest; 1 to 100 pass.
  // The request id must be there because it alone tells a repeat from a new reward.
  if (!isCurrency || quantity < 1 || quantity > kMostOfAnOffer || request.empty()) {
    throw Refusal{"offer", call.inJapanese ? "このごほうびは受けとれません。"
                                           : "This reward cannot be handed over."};
  }
  // A request that comes again straight after itself gets the same answer but no second payment.
  // This mark is saved with the account, so unlike the session's transaction it outlives a
  // restart.
  if (TextOf(account, "last_offer") != request) {
    account[item] = NumberOf(account, item) + quantity;
    account["last_offer"] = request;
  }
  return {{"title", call.inJapanese ? "ごほうび" : "Reward"},
          {"message", call.inJapanese ? "ごほうびを受けとりました。" : "Your reward has arrived."}};
}

Json RetireFromTower(const PlayerCall& call) {
  call.account["solo_duel_playing"] = 0;
  return Json::object();
}

// A new call for a logged-in player needs a handler and a line here. Names that Carry answers
// itself would not be reached in this table.
constexpr struct {
  std::string_view name;
  Json (*answer)(const PlayerCall&);
} kCalls[] = {
    {"user/get_all", GetAll},
    {"query/log", Nothing},
    {"user/ad_callback", RewardVideo},
    {"user/placement_reward", RewardOffer},
    {"solo_duel/retire", RetireFromTower},
};

}  // namespace

LocalApi::LocalApi(std::string content, engine::Path packedStore, engine::Path accounts)
    : content_(std::move(content)),
      packedStore_(std::move(packedStore)),
      accounts_(std::move(accounts)) {}

WebAnswer LocalApi::Answer(std::string_view name, const engine::WebCall& call, bool inJapanese) {
  const bool isEnciphered = HeaderOf(call, "Content-Type") == WebAPIEncDec::kContentType;
  Json body;
  try {
    // An engine::Error from opening or reading leaves the body null, which then fails the check
    // for an object and ends as a 400.
    body = ReadJson(isEnciphered ? WebAPIEncDec::OpenRequest(call.body).text : call.body);
  } catch (const engine::Error&) {
  }
  if (!body.is_object()) return {400, "400 Bad Request", {}, {}};

  std::string cookie = SessionCookie(HeaderOf(call, "Cookie"));
  // Chosen before Carry because Login files the new session under it. Whatever cookie the game
  // sent along is dropped.
  if (name == "login") cookie = NewGuid();
  Json answer;
  try {
    answer = Carry(name, body, cookie, inJapanese);
  } catch (const Refusal& refusal) {
    // Refusals travel with status 200; the game learns of them from "error" in the body.
    answer = {{"error", refusal.error}, {"message", refusal.message}};
  } catch (const std::exception& error) {  // an account that somebody has changed into none
    answer = {{"error", "consistency"}, {"message", error.what()}};
  }
  WebAnswer sent{200, "", {{"CONTENT-TYPE", "application/json; charset=utf-8"}}, answer.dump()};
  // The answer takes the form of its request: a plain call gets plain JSON, an enciphered one a
  // sealed body with the matching type. The type is the first header, set just above.
  if (isEnciphered) {
    sent.headers[0].second = WebAPIEncDec::kContentType;
    sent.body = WebAPIEncDec::SealAnswer(sent.body);
  }
  if (name == "login") {
    sent.headers.emplace_back("SET-COOKIE", std::string(kCookie) + cookie + "; HttpOnly");
  }
  return sent;
}

Json LocalApi::Carry(std::string_view name, const Json& body, const std::string& cookie,
                     bool inJapanese) {
  if (name == "version") return {{"settings", Settings()}};
  if (name == "login") return Login(body, cookie);
  if (name == "unset_role") return LeaveDeveloperRole(body);
  const auto session = sessions_.find(cookie);
  std::optional<Json> account;  // none when its file has been deleted
  // Read anew for each call, so a change made to the file by hand counts from the next call on.
  if (session != sessions_.end()) account = accounts_.Find(session->second.deviceId);
  if (!account) {
    throw Refusal{"require_relogin",
                  inJapanese ? "もう一度ログインしてください。" : "Please log in again."};
  }
  // An account is present only if the session was found, so the iterator is valid here.
  return CarryForPlayer(name, body, session->second, std::move(*account), inJapanese);
}

Json LocalApi::CarryForPlayer(std::string_view name, const Json& body, Session& session,
                              Json account, bool inJapanese) {
  const std::string transaction = TextOf(body, "transaction_uuid");
  // Must come before the handler, or a repeated call would change the account again. Calls without
  // a transaction id are carried out each time.
  if (!transaction.empty() && transaction == session.transaction) return session.answer;
  const auto entry = std::ranges::find(kCalls, name, [](const auto& each) { return each.name; });
  if (entry == std::end(kCalls)) {
    throw Refusal{"not_offered", inJapanese ? "このサーバーでは\nまだできません。"
                                            : "This server\ncannot do that yet."};
  }
  // Kept for comparison, so that a call that only reads writes no file.
  const Json before = account;
  Json answer = entry->answer({account, body, inJapanese});
  // Saved before the transaction is remembered. If the handler or the saving throws, the session
  // still holds the older transaction, and a repeat of this one runs in full.
  if (account != before) accounts_.Keep(session.deviceId, account);
  if (name == "user/get_all") answer["settings"] = Settings();
  // Added after saving, to the answer alone. With it the game hears the hash of the content on
  // every successful call of a player.
  answer["__push__"] = {{"cfs_hash", ContentHash()}};
  session.transaction = transaction;
  session.answer = answer;
  return answer;
}

std::string LocalApi::ContentHash() const {
  // Read from the store each time, so a store packed anew is noticed without a restart. Without a
  // readable index the hash is empty.
  return std::string(Trim(engine::Files::Read(packedStore_ / "index").value_or("")));
}

// Those of the account ("server_version") and those that the game takes as its own ("CfsRoot").
Json LocalApi::Settings() const {
  return {{"server_version", "1.0.0"},
          {"require_android_version", "1.0.0"},
          {"max_area_no", "2"},
          {"CfsRoot", content_},
          {"CfsHashClient", ContentHash()}};
}

Json LocalApi::Login(const Json& body, const std::string& cookie) {
  const std::string device = TextOf(body, "device_id");
  // The limit is in bytes: 1 to 100 are accepted. The name also decides which file the account
  // has.
  if (device.empty() || device.size() > kLongestDeviceId) {
    throw Refusal{"device", "The device has no name that the server can use."};
  }
  std::optional<Json> account = accounts_.Find(device);
  const bool isNew = !account;
  if (isNew) {
    account = LocalAccounts::NewAccount();
    // Kept at once, because the next call looks for the account in its file and would otherwise
    // ask for a new login.
    accounts_.Keep(device, *account);
  }
  // Starts with no transaction, so the first call after a login cannot be taken for a repeat.
  sessions_[cookie] = {device, "", {}};
  Json answer = {{"result", isNew ? "create" : "login"}, {"downloader_url", content_}};
  for (const char* name : {"id", "user_code", "invite_id", "secret_code", "role"}) {
    answer[name] = (*account)[name];
  }
  return answer;
}

// Developers ask for it before they log in.
Json LocalApi::LeaveDeveloperRole(const Json& body) {
  const std::string device = TextOf(body, "device_id");
  // An unknown device gets no account here, and the same empty answer as a known one.
  if (std::optional<Json> account = accounts_.Find(device)) {
    (*account)["role"] = "";
    accounts_.Keep(device, *account);
  }
  return Json::object();
}
