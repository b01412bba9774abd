// The account itself: its name, its stamps and codes, and its way to another device.

#include "engine/draw/Font.h"
#include "engine/system/Log.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/meta/LoginBonus.h"
#include "masterdata/tables/meta/LoginSheet.h"
#include "tools/gameserver/calls/Calls.h"

namespace gameserver {
namespace {

// day counts from 0 and indexes Bonuses directly. After the first stamp on a sheet of 7 the answer
// says num 1, and next_sheet also says 1: the stamps that its sheet has by then. After the
// seventh, num is 7 and next_sheet names the following sheet with 0.
struct StampPlace {
  std::shared_ptr<Master::LoginSheet> sheet;  // none when there are no more stamps
  int32_t day = 0;
};

// Where the stamp after so many others goes, on sheets that follow each other.
StampPlace PlaceOfStamp(int32_t stamps, const std::vector<std::string>& sheets, bool lastRepeats) {
  for (const std::string& id : sheets) {
    const auto& sheet = Master::LoginSheet::Dict.At(id);
    const auto days = int32_t(sheet->Bonuses.size());
    // Only the last sheet wraps around, and only when asked to; a sheet without days must not
    // reach the modulo. With sheets of 7 and 10 days, 30 stamps leave 23 after the first, and 23 %
    // 10 is day 3 of the second, its fourth bonus. Addresses are compared, so an id listed twice
    // wraps at its last place only.
    if (days > 0 && lastRepeats && &id == &sheets.back()) stamps %= days;
    if (stamps < days) return {sheet, stamps};
    stamps -= days;
  }
  return {};
}

// A sheet without an end date never ends. One whose date can't be read counts as over, with a
// warning in the log, so a mistyped date stops its bonuses.
bool IsOver(const Master::LoginSheet& sheet, DateTime now) {
  if (sheet.DisabledAt.empty()) return false;
  const auto end = DateTime::Parse(sheet.DisabledAt);
  if (!end) engine::Log::Warning("Login sheet " + sheet.Id + ": Not a date: " + sheet.DisabledAt);
  return !end || *end <= now.On(DateTime::Kind::Local);  // by the player's clock
}

// An account from before they were counted has a stamp of each day on all that there are.
Tally& ExtraStamps(Account& me) {
  // The tally is filled once, on first use, from the number of stamps at that moment. A sheet that
  // joins the list later gets no such copy.
  if (!me.ExtraStamps) {
    me.ExtraStamps.emplace();
    for (const std::string& id : me.world.numbers.ExtraLoginSheetsList) {
      (*me.ExtraStamps)[StoredName(id)] = me.Stamps;
    }
  }
  return *me.ExtraStamps;
}

// False when that sheet is full, or over.
bool Stamp(Account& me, int32_t stamps, const std::vector<std::string>& sheets, bool lastRepeats,
           Json& stamped) {
  const auto [sheet, day] = PlaceOfStamp(stamps, sheets, lastRepeats);
  if (!sheet || IsOver(*sheet, me.world.now)) return false;
  me.Send(Reward::Of(*sheet->Bonuses[size_t(day)]->Action), "login", sheet->Name, sheet->NameEn);
  stamped.push_back({{"sheet_id", sheet->Id}, {"num", day + 1}});
  // Looks one stamp ahead with the same rules. next_sheet is left out when nothing follows, as
  // after the last day of an extra sheet, which does not repeat.
  if (const StampPlace next = PlaceOfStamp(stamps + 1, sheets, lastRepeats); next.sheet) {
    stamped.back()["next_sheet"] = {{"sheet_id", next.sheet->Id}, {"num", next.day}};
  }
  return true;
}

void Consume(Account& me, const std::string& special) {
  if (special == "stamina" || special == "dp") {
    Reserve reserve = special == "dp" ? me.DuelPoints() : me.StaminaReserve();
    // A full reserve refuses the item, which would otherwise be spent for nothing.
    Need(!reserve.IsFull(), kAlreadyFull);
    return reserve.Fill();
  }
  Need(special == "exp" || special == "gold", kUnfit);
  const bool burns = me.RateUpUntil > me.world.now;
  // RateUp holds a single name, so only one kind burns at a time: gold is refused while exp burns,
  // and accepted once RateUpUntil has come.
  Need(!burns || me.RateUp == special, kOtherIncense);
  me.RateUp = special;
  // A second stick of the same incense burns after the first.
  me.RateUpUntil = (burns ? me.RateUpUntil : me.world.now) +
                   me.world.numbers.IncenseMinutes * DateTime::kTicksPerMinute;
}

}  // namespace

Json SavePref(Call& call) {
  Json pref = call.Get<Json>("pref");
  // Pref is replaced as a whole, never merged. It has to be an object because ExecuteMoving reads
  // it with value(), which throws on other types.
  Need(pref.is_object(), kMalformed);
  call.Me().Pref = std::move(pref);
  return Json::object();
}

Json SetName(Call& call) {
  // Trimmed before the checks, so a name of nothing but blanks counts as empty, and blanks at the
  // ends don't count towards the length.
  const std::string name(Trim(call.Get<std::string>("name")));
  const std::u32string letters = CodePoints(name);
  const auto isMarkup = [](char32_t letter) {
    return letter < ' ' || letter == 0x7F || Has(std::u32string_view(U"[]<>{}\\"), letter);
  };
  // Both blanks, the narrow and the wide one, pass without asking the font.
  const auto isUnreadable = [](char32_t letter) {
    return letter != ' ' && letter != U'　' && !engine::Font::Default()->CanShow(letter);
  };
  if (name.empty()) throw Failure{"empty", "System:CHANGE_NAME_EMPTY"};
  // Counted in code points, not bytes: three kanji are 3 here, though they take 9 bytes in UTF-8.
  if (std::ssize(letters) > call.world.numbers.LongestName) {
    throw Failure{"too_long", "System:CHANGE_NAME_TOO_LONG"};
  }
  if (std::ranges::any_of(letters, isMarkup)) throw Failure{"markup", "System:CHANGE_NAME_MARKUP"};
  if (std::ranges::any_of(letters, isUnreadable)) {
    throw Failure{"unreadable", "System:CHANGE_NAME_UNREADABLE"};
  }
  call.Me().Name = name;
  return {{"result", "success"}, {"name", name}};
}

// Tutorials wait for the answer to their gold, so that is cut and never refused.
Json AddCurrencies(Call& call) {
  Account& me = call.Me();
  // Other players must name gold, and nothing else that they send is read. A developer may send
  // any of the three, and a missing one counts as 0.
  Need(me.IsDeveloper() || call.Has("gold"), kNotAllowed);
  me.EarnGiftGold(call.Get<int64_t>("gold", 0));
  if (me.IsDeveloper()) {
    Account::Earn(me.Emerald, call.Get<int64_t>("emerald", 0));
    Account::Earn(me.Scale, call.Get<int64_t>("scale", 0));
  }
  return Currencies(me);
}

Json UseItem(Call& call) {
  Account& me = call.Me();
  const auto item = RowNamed(Master::StackItemTemplate::Dict, call.Get<int32_t>("stack_item_id"));
  Need(item->Type == "consume" || item->Type == "soloduel", kUnfit);
  // Paid before Consume has its say, so a refusal in there must take the payment back too, as
  // Calls.h promises for a handler that throws. An item for "soloduel" is only paid here and has
  // no effect of its own in this call.
  me.PayItem(item->Id, 1);
  if (item->Type == "consume") Consume(me, item->Special);
  Json answer = {{"used", true}, {"stack_item", ToJson(me.Item(item->Id))}};
  answer.update(Clocks(me));
  answer.update(RateUp(me));
  return answer;
}

Json StampLoginSheets(Call& call) {
  Account& me = call.Me();
  Json stamped = Json::array();
  // Once a day: a second call on the same day stamps nothing and answers with has_bonus false.
  if (me.StampDay < me.Day) {
    Stamp(me, me.Stamps, call.world.numbers.LoginSheetsList, true, stamped);
    for (const std::string& id : call.world.numbers.ExtraLoginSheetsList) {
      int32_t& stamps = ExtraStamps(me)[StoredName(id)];
      // Adds 1 only if a stamp was given, so a full or ended extra sheet keeps its count.
      stamps += Stamp(me, stamps, {id}, false, stamped);
    }
    // Goes up even when the main sheet gave nothing. It has to follow the loop, since ExtraStamps
    // may copy it there: with 5 stamps, an extra sheet gives its sixth day, but a copy of 6 would
    // skip to the seventh.
    ++me.Stamps;
    me.StampDay = me.Day;
    me.Count("login");
  }
  return {{"has_bonus", !stamped.empty()}, {"login_sheets", stamped}, {"bonuses", Json::array()}};
}

Json RegisterSerialCode(Call& call) {
  // GetTyped returns small letters, while the codes are looked up in capitals.
  const auto code = call.world.rules.codes.Find(AsciiUpper(call.GetTyped("serial_code")));
  if (!code) throw Failure{"unknown", "System:SERIAL_UNKNOWN"};
  // Marked under the Id of the row found, so that another spelling of the code is still the same
  // code.
  if (!call.Me().UseOnce("code:" + code->Id)) throw Failure{"used", "System:SERIAL_USED"};
  return {{"result", "success"},
          {"message", call.world.Text("System:SERIAL_ACCEPTED")},
          {"action_result", ToJson(call.Me().Grant(Reward::Of(*code->Reward)))}};
}

Json RegisterInviteId(Call& call) {
  Account& me = call.Me();
  const std::string code = call.GetTyped("invite_id");
  // InvitedDay doubles as the mark that an invitation was used: 0 means not yet, so an account can
  // enter one code in all.
  if (me.InvitedDay != 0) throw Failure{"used", "System:INVITE_USED"};
  if (code == me.InviteId) throw Failure{"own", "System:INVITE_OWN"};
  const Reward reward = Reward::Emeralds(call.world.numbers.InviteEmeralds);
  const auto& rivals = call.world.rules.rivals;
  const auto isInviter = [&](const auto& rival) { return rival.second->InviteId == code; };
  if (Account* inviter = call.world.FindByInviteId(code)) {
    ++inviter->Invitees;
    // The inviter is paid by a present, the caller directly in the answer. A rival's code is good
    // as well, but then only the caller is paid.
    inviter->Send(reward, "invite", "", "");
  } else if (std::none_of(rivals.begin(), rivals.end(), isInviter)) {
    throw Failure{"unknown", "System:INVITE_UNKNOWN"};
  }
  me.InvitedDay = me.Day;
  return {{"result", "success"}, {"action_result", ToJson(me.Grant(reward))}};
}

Json CreateMovingCode(Call& call) {
  Account& me = call.Me();
  // ExecuteMoving refuses the code from this very moment on, a day after now.
  me.MovingCodeUntil = call.world.now + DateTime::kTicksPerDay;
  // The game shows this time as it reads it, and reads one with an offset as its own local time.
  std::string until = me.MovingCodeUntil.ToString();
  ReplaceAll(until, "Z", "+00:00");
  return {{"result", "success"},
          {"moving_code", call.world.IssueMovingCode(me)},
          {"expired_at", until}};
}

Json ExecuteMoving(Call& call) {
  const Account* moved = call.world.FindByMovingCode(call.GetTyped("moving_code"));
  if (!moved || moved->MovingCodeUntil <= call.world.now) {
    throw Failure{"unknown", "System:MOVING_FAILED_UNKNOWN"};
  }
  // Moving an account to the device that already plays it is refused before anything is moved.
  if (moved == call.caller) throw Failure{"own", "System:MOVING_FAILED_OWN"};
  // The account is still read through moved afterwards, so Move must leave it in its place in
  // memory.
  call.world.Move(*moved, call.device);
  return {{"result", "success"},
          {"tutorial_status",
           {{"is_tutorial", moved->Pref.value("is_tutorial", Json(false))},
            {"tutorial_no", moved->Pref.value("tutorial_no", Json(-1))}}}};
}

}  // namespace gameserver
