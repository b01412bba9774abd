/*
 * Turns a web call into a JSON answer. Answer opens the envelope, Carry makes a World for the call
 * and turns exceptions into error answers, and Handle finds the handler, ties the cookie to an
 * account, runs the handler and commits. Calls with a known caller pass through AnswerOnce, which
 * keeps answers in the database for repeated calls. Sessions live in sessions_, and a login enters
 * its own only after the commit.
 */
#include "tools/gameserver/Api.h"

#include "engine/system/JsonTree.h"
#include "engine/system/Log.h"
#include "foundation/random/Guid.h"
#include "foundation/text/Text.h"
#include "tools/gameserver/calls/Calls.h"
#include "tools/gameserver/world/Company.h"
#include "tools/gameserver/world/Quests.h"
#include "webapi/WebAPIEncDec.h"

namespace gameserver {
namespace {

using WebApiManagerLib::WebAPIEncDec;

constexpr std::string_view kCookie = "session=";

// Trims each piece, since browsers and games put a space after the semicolon: "a=1; session=abc"
// gives "abc". Without such a cookie the result is empty.
std::string SessionCookie(std::string_view cookies) {
  for (const std::string_view cookie : Split(cookies, ";")) {
    if (Trim(cookie).starts_with(kCookie)) return std::string(Trim(cookie).substr(kCookie.size()));
  }
  return {};
}

// Null when it is none that a game would send.
Json BodyOf(const engine::WebCall& call, bool isEnciphered) {
  constexpr ptrdiff_t kMostBrackets = 5000;  // and so the most levels that are even read
  constexpr int kMostLevels = 32;
  try {
    const std::string text = isEnciphered ? WebAPIEncDec::OpenRequest(call.body).text : call.body;
    // Counted before parsing, so that a deeply nested body never reaches the parser. Brackets
    // inside strings count too.
    if (std::ranges::count(text, '{') + std::ranges::count(text, '[') > kMostBrackets) return {};
    Json body = ReadJson(text);
    if (body.is_object() && engine::IsShallow(body, kMostLevels)) return body;
  } catch (const engine::Error&) {
  }
  return {};
}

Json PushFor(const Account& account) {
  return {{"quest_summary", ToJson(QuestSummaryOf(account))},
          {"friend_summary", ToJson(FriendSummaryOf(account))},
          {"cfs_hash", account.world.tables.hash}};
}

// A game repeats a call whose answer got lost. What changed nothing is simply answered again.
Json AnswerOnce(const Handler& handler, Call& call) {
  Database& database = call.world.database;
  const auto uuid = call.Get<std::string>("transaction_uuid", "");
  // Looked up before the check of prices, so a purchase that went through is still confirmed if
  // the content has changed since.
  const auto first =
      database.Text("SELECT answer FROM answers WHERE device = ? AND call = ? AND uuid = ?",
                    {call.device, handler.name, uuid});
  if (first) return ReadJson(*first);
  const bool showsOldPrices = call.content != call.world.tables.hash;
  if (handler.callers == Callers::Customers && showsOldPrices) throw kNewContent;

  // Saves what Handle has already altered in the account, such as the time of access, so that the
  // comparison below sees only the handler's own changes.
  const int64_t changesBefore = call.world.Save();
  Json answer = handler.answer(call);
  if (!uuid.empty() && call.world.Save() != changesBefore) {
    // Written before Handle commits. The answer is kept without "__push__", which Handle adds
    // later, so a repeated call gets the old answer with fresh news.
    database.Run("INSERT INTO answers VALUES (?, ?, ?, ?, ?)",
                 {call.device, handler.name, uuid, call.world.calendar.Day(), answer.dump()});
  }
  return answer;
}

}  // namespace

std::string HeaderOf(const engine::WebCall& call, std::string_view name) {
  for (const auto& [key, value] : call.headers) {
    if (EqualIgnoringCase(key, name)) return value;
  }
  return {};
}

engine::WebAnswer Api::Answer(std::string_view name, const engine::WebCall& call, bool inJapanese) {
  const bool isEnciphered = HeaderOf(call, "Content-Type") == WebAPIEncDec::kContentType;
  const Json body = BodyOf(call, isEnciphered);
  if (body.is_null()) return {400, "400 Bad Request", {}, "The body is no JSON object of a call"};

  // A login gets a new cookie whatever the game sent; other calls must bring theirs.
  const std::string cookie = name == "login" ? NewGuid() : SessionCookie(HeaderOf(call, "Cookie"));
  const Json answer = Carry(name, body, cookie, inJapanese);
  // Errors from Carry also travel with status 200, as fields of the JSON. Bad UTF-8 is replaced
  // because dump would otherwise throw here, outside Carry's try.
  engine::WebAnswer sent{200,
                         "",
                         {{"CONTENT-TYPE", "application/json; charset=utf-8"}},
                         answer.dump(-1, ' ', false, Json::error_handler_t::replace)};
  if (isEnciphered) {
    // Relies on the content type being the first header, so the cookie is added afterwards.
    sent.headers[0].second = WebAPIEncDec::kContentType;
    sent.body = WebAPIEncDec::SealAnswer(sent.body);
  }
  if (name == "login") {
    sent.headers.emplace_back("SET-COOKIE", std::string(kCookie) + cookie + "; HttpOnly");
  }
  return sent;
}

// The inner try stands inside the world's lifetime because its messages come from world.Text. The
// outer one also covers the making of the World. A Refusal with the word "Full" is sent as
// "refused_full".
Json Api::Carry(std::string_view name, const Json& body, const std::string& cookie,
                bool inJapanese) {
  try {
    World world(realm_, inJapanese);
    try {
      return Handle(world, name, body, cookie);
    } catch (const Refusal& refusal) {
      return {{"error", "show_dialog"}, {"message", "refused_" + AsciiLower(refusal.word)}};
    } catch (const LoginNeeded& need) {
      return {{"error", "require_relogin"}, {"message", world.Text(need.textCode)}};
    } catch (const Failure& failure) {
      return {{"result", failure.result}, {"message", world.Text(failure.textCode)}};
    }
  } catch (const std::exception& error) {  // of the content, the disk or a damaged account
    engine::Log::Error("The game server: " + std::string(error.what()));
    return {{"error", "consistency"}, {"message", error.what()}};
  }
}

Json Api::Handle(World& world, std::string_view name, const Json& body, const std::string& cookie) {
  const auto handler = std::ranges::find(AllHandlers(), name, &Handler::name);
  Need(handler != AllHandlers().end(), kUnknown);
  Call call{world, body, {}, {}};
  if (handler->callers != Callers::Anybody) {
    const auto session = sessions_.find(cookie);
    // The caller stays empty if the session is unknown or its device has no account. The test
    // below looks at the caller first, and so never reads a session that was not found.
    if (session != sessions_.end()) call.caller = world.FindByDevice(session->second.device);
    // After a move the device has another account than its game shows. Only the move itself may be
    // asked for again.
    const bool isCurrent = call.caller && (call.caller->Id == session->second.account ||
                                           handler->answer == ExecuteMoving);
    if (!isCurrent) throw kNoLogin;
    call.device = session->second.device;
    call.content = session->second.content;
    Need(handler->callers != Callers::Developers || call.Me().IsDeveloper(), kNotAllowed);
    call.Me().InJapanese = world.inJapanese;
    call.Me().BeginDay();
    // By the minute: a call that changes nothing else is not written down each time.
    call.Me().LastAccessAt = world.now - world.now.ticks % DateTime::kTicksPerMinute;
  }

  // Handlers for anybody start without a caller and skip AnswerOnce. Login sets the caller itself,
  // which is why the next line asks again.
  Json answer = call.caller ? AnswerOnce(*handler, call) : handler->answer(call);
  answer["__push__"] = call.caller ? PushFor(call.Me()) : Json{{"cfs_hash", world.tables.hash}};
  world.Commit();
  // Reached only if the commit did not throw. The hash kept here is what AnswerOnce later compares
  // with the current tables to notice old prices.
  if (handler->answer == Login) {
    sessions_[cookie] = {call.device, call.Me().Id, world.tables.hash};
  }
  return answer;
}

}  // namespace gameserver
