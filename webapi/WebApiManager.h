#pragma once

// The client of the game server: every call goes through here, one at a time, in the order in which
// they were made.
//
//   WebApiManager::Request("friend/list", Json(), [this](const Json& answer) { Show(answer); });
//   co_await WebApiManager::Request("user/get_all", Json(), keep);   // in a routine
//
// The client repeats what got lost on the way, and shows the player all else that goes wrong.
// Callbacks run on an answer only. Who must know that there will be none takes the stream:
//
//   const auto answer = co_await FirstOf(WebApiManager::Request("friend/list", body));
//   if (answer) Show(*answer);
//
// The client is an object of the current scene. Leaving the scene ends it, with the calls that are
// still to be sent; login, cookies and addresses stay. When the game ends, it sends them before,
// but for those that somebody waits for. Main thread only.

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/stream/Stream.h"
#include "engine/web/WebRequest.h"
#include "foundation/json/JsonFwd.h"
#include "foundation/scene/Singletons.h"
#include "webapi/Cookie.h"

enum class WebApiState { NONE, LOGINING, LOGINED };

class WebApiManager : public ScnAutoSingleton<WebApiManager> {
 public:
  using Cookie = WebApiManagerLib::Cookie;
  using Answer = std::function<void(const Json& answer)>;

  // --- calls ---
  // The body gets a "transaction_uuid", by which the server knows a call that it has carried out
  // already. Whoever passes the same body once more repeats the same transaction. An empty body may
  // be null.
  static engine::RoutineHandle Request(std::string_view apiname, Json& request, Answer onSuccess);
  static engine::RoutineHandle Request(std::string_view apiname, Json&& request, Answer onSuccess) {
    return Request(apiname, request, std::move(onSuccess));
  }
  // Sends the call for each subscription, also when that ends before the answer is there. Never
  // fails, and always ends: without a value when the call was dropped with its scene, or when it
  // was refused and the player has closed the dialog that says so.
  static engine::Stream<Json> Request(std::string_view apiname, const Json& request);
  // For an answer that the player waits for: when `take` throws, the player is told, and can have
  // it sent again or return to the title. Gives a value when it is taken; ends without one as
  // above. Is no longer sent when the game ends: it may pay for what nobody would get to see.
  static engine::Stream<engine::Unit> Demand(std::string_view apiname, const Json& request,
                                             Answer take);
  // From text to text, for scripts.
  static engine::Stream<std::string> RequestStrL(std::string_view apiname,
                                                 std::string_view request);

  // A line for the server's log. Nothing is sent before the account is there.
  static void SendLog(std::string_view message, const Json& json);

  // --- the account ---
  // Fills the account. Does nothing after a login, also one that did not get through: Clear comes
  // before the next.
  static engine::RoutineHandle Login(std::function<void()> onSuccess = {});
  // Loads the records anew that change many at a time.
  static engine::RoutineHandle GetAll(std::function<void()> onSuccess = {});
  // The same when somebody subscribes; gives nothing without success.
  static engine::Stream<engine::Unit> ReloadAll();
  static void Clear();  // logs out

  static WebApiManager* GetInstance() { return Instance(); }
  static WebApiState State() { return state_; }

  // --- what stays from scene to scene; assign to change it ---
  static std::string& WEBAPI_URL() { return webApiUrl_; }    // a call goes to this + "/" + its name
  static std::string& WEBVIEW_URL() { return webViewUrl_; }  // pages are appended to it
  // Tells players how long they have to wait for the server that they have chosen last.
  static std::string MAINTENANCE_URL();
  static bool& IsUseNetwork() { return isUseNetwork_; }  // without it, calls are dropped
  static bool& IsRedirect() { return isRedirect_; }      // the server has sent us to another one
  static std::string& DeviceId() { return deviceId_; }   // by which the server knows the player
  // By which its people find the account of a player who asks for help. Empty before a login.
  static std::string HelpLine();

  static void ProcessServerPush(const Json& data);

  void OnAwake() override;
  void OnQuit() override;
  void OnDestroy() override;

  static void Register();
  static void Reset();  // as at program start

 private:
  struct Call;         // as its caller made it
  struct BufferData {  // as it waits for its turn
    std::string apiName;
    std::string data;                                                   // the body
    std::function<void(const std::shared_ptr<Json>& answer)> callback;  // none: it was dropped
    bool isDemand;
  };

  static void ReconcileDeviceId();

  static engine::RoutineHandle Send(std::shared_ptr<const Call> call);
  static void SendUntilTaken(const std::string& apiName, const Json& body, const Answer& take,
                             const engine::Observer<engine::Unit>& to);
  engine::Routine RequestRoutine(std::shared_ptr<const Call> call);
  void End(const std::shared_ptr<const Call>& call);
  void HandleError(const std::shared_ptr<const Call>& call, const Json& answer);
  void ShowServerDialog(std::string_view message, const Json& answer, std::function<void()> closed);
  static void HandleSuccess(const Call& call, const std::shared_ptr<Json>& answer);

  engine::Routine MainLoop();
  void SendLast();  // at once, when the game ends
  // Headers and body of one attempt, each with a number of its own.
  static engine::WebCall Prepare(const BufferData& call);
  // None for a transfer that has failed.
  static std::shared_ptr<Json> ReadAnswer(const BufferData& call,
                                          const engine::WebRequest& transfer);
  static std::string WithHelpLine(const std::string& message);
  void ShowMaintenance();
  static void LeaveForMaintenance();

  // Shows a message of the client as soon as no other dialog is open, and again when another one
  // takes its place. Ends when the player has pressed its button.
  engine::RoutineHandle Tell(std::string title, std::string message, std::string button,
                             std::function<void()> pressed = {});

  static engine::Routine LoginRoutine(std::function<void()> onSuccess);

  static inline std::string webApiUrl_, webViewUrl_, deviceId_;
  static inline bool isUseNetwork_ = true;
  static inline bool isRedirect_ = false;
  static inline WebApiState state_ = WebApiState::NONE;
  static inline engine::RoutineHandle login_;
  static inline Cookie cookie;
  static inline int32_t sequence = 0;  // of the enciphered messages
  std::deque<BufferData> requestQueue;
  engine::RoutineHandle loop_;
  std::optional<BufferData> underWay_;  // has left the queue, and has no answer yet
  engine::WebRequest transfer_;         // its attempt, if one is running
  std::optional<double> lastMoment_;    // in real time, once the game ends
  std::vector<std::shared_ptr<const Call>> openCalls_;
};
