/*
 * Builds the HTML pages that the game shows: texts from the rules, some with a table of live
 * figures, and the exchange, where tokens buy goods. Page finds the player, then a text page, and
 * only then tries the exchange. A purchase takes two requests, a question and its confirmation,
 * tied together by a word stored in the account, so the caller must commit the World after each
 * page. Helpers that return markup escape their plain arguments themselves; Document's body must
 * already be markup.
 */
#include "tools/gameserver/Pages.h"

#include "foundation/text/Text.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "masterdata/tables/meta/PvpLeague.h"
#include "masterdata/tables/meta/UserStatTemplate.h"
#include "tools/gameserver/Addresses.h"
#include "tools/gameserver/world/Company.h"
#include "tools/gameserver/world/Quests.h"

namespace gameserver {
namespace {

// A button that cannot be used is an "s" element, which shares the shape of the links and differs
// in colour. The rule for the third paragraph in a row meets the No of Exchange::Question:
// question, Yes, No.
constexpr std::string_view kStyle =
    "body{margin:0;padding:.3em 1.5em 2em;background:#f4ead2;color:#4a3022;font:1.1em/1.6 "
    "sans-serif}"
    "h1{font-size:1.4em;border-bottom:2px solid #c89a4a}"
    "h2{margin:1.2em 0 0;font-size:1.1em;color:#944010}h2+p{margin-top:.2em}"
    "table{width:100%;border-collapse:collapse}"
    "td{padding:.6em .3em;border-bottom:1px solid #dcc9a0}"
    "a,s{display:block;padding:.7em .8em;border-radius:.5em;background:#f6b93b;color:#4a3022;"
    "font-weight:bold;text-align:center;text-decoration:none;white-space:nowrap}"
    "s{background:#e2d6ba;color:#6b5036;font-weight:normal}"
    "a+a{margin-top:.6em}"
    // Answers stand beside the buttons that asked, away from a finger that taps on. No is pale.
    "p a{margin-right:40%}p+p+p a{background:#fffaf0}";

// Quotes are replaced as well, because Button puts the result inside an attribute.
std::string Escaped(std::string_view plain) {
  std::string text(plain);
  // The ampersand has to be first. Otherwise "<" would become "&lt;" and then "&amp;lt;", and the
  // reader would see the code instead of the sign.
  for (const auto& [sign, name] :
       {std::pair("&", "&amp;"), {"<", "&lt;"}, {">", "&gt;"}, {"\"", "&quot;"}}) {
    ReplaceAll(text, sign, name);
  }
  return text;
}

std::string Paragraph(std::string_view text) { return "<p>" + Escaped(text) + "</p>"; }

// Takes both texts plain. The "&" between query values is escaped here, and the browser turns it
// back when it follows the link.
std::string Button(std::string_view caption, std::string_view address) {
  return "<a href=\"" + Escaped(address) + "\">" + Escaped(caption) + "</a>";
}

// A line of pages.txt.
std::string Block(std::string_view line) {
  constexpr std::string_view kHeading = "= ", kArrow = " -> ";
  // Tested before the arrow, so a heading may contain one.
  if (line.starts_with(kHeading)) return "<h2>" + Escaped(line.substr(kHeading.size())) + "</h2>";
  const size_t arrow = line.find(kArrow);
  if (arrow == line.npos) return Paragraph(line);
  // "Shop -> list" has its arrow at 4, so the caption is "Shop" and the address starts at 8. A
  // second arrow would belong to the address.
  return Button(line.substr(0, arrow), line.substr(arrow + kArrow.size()));
}

// Cells are escaped here, so callers pass plain text and no markup.
std::string TableRow(std::initializer_list<std::string> texts) {
  std::string row = "<tr>";
  for (const std::string& text : texts) row += "<td>" + Escaped(text) + "</td>";
  return row + "</tr>";
}

// Only the title is escaped; the body goes in as it is.
std::string Document(const World& world, std::string_view title, const std::string& body) {
  return std::string("<!DOCTYPE html>\n<html lang=\"") + (world.inJapanese ? "ja" : "en") +
         "\"><head><meta charset=\"utf-8\">"
         "<meta name=\"viewport\" content=\"width=device-width\"><title>" +
         Escaped(title) + "</title><style>" + std::string(kStyle) + "</style></head><body><h1>" +
         Escaped(title) + "</h1>" + body + "</body></html>\n";
}

// As it is written there.
std::string_view QueryValue(std::string_view query, const std::string& key) {
  for (const std::string_view pair : Split(query, "&")) {
    // The "=" belongs to the comparison, so "word" does not match "words=1". The first match wins.
    // The result points into the query and must not outlive it.
    if (pair.starts_with(key + "=")) return pair.substr(key.size() + 1);
  }
  return {};
}

// The device in the query goes first, the secret code in the user agent second. The result may be
// null, and pages must cope with that.
Account* Visitor(World& world, const PageRequest& request) {
  constexpr std::string_view kAgent = "tavrolin:";
  // Decoded here because QueryValue hands the value over as it stands in the address.
  Account* account = world.FindByDevice(PercentDecoded(QueryValue(request.query, "device_id")));
  if (!account && request.userAgent.starts_with(kAgent)) {
    account = world.FindBySecretCode(request.userAgent.substr(kAgent.size()));
  }
  if (account) account->BeginDay();
  return account;
}

std::string StandingRows(const Account& me) {
  const World& world = me.world;
  // The player is put in first and the sort is stable, so on equal wins the player stands above
  // the rivals. With 12 wins against rivals of 15 and 12, the player is second.
  std::vector<std::pair<int32_t, std::string>> scores = {
      {me.Season.Wins, me.Name + " (" + world.Text("Server:PAGE_YOU") + ")"}};
  for (const auto& [id, rival] : world.rules.rivals) {
    scores.emplace_back(rival->Wins, world.Local(rival->Name, rival->NameEn));
  }
  std::ranges::stable_sort(scores, std::greater(), [](const auto& score) { return score.first; });
  const Master::PvpLeague& league = *Master::PvpLeague::Dict.At(me.Season.Id);
  std::string rows = TableRow({"", world.Local(league.Name, league.NameEn), ""});
  int32_t place = 0;
  for (const auto& [wins, name] : scores) {
    // Places simply count on; equal wins do not share one.
    rows += TableRow({std::to_string(++place), name, std::to_string(wins)});
  }
  return rows;
}

std::string GradeRows(const World& world) {
  std::string rows;
  for (const auto& grade : Master::PvpGrade::List) {
    rows += TableRow({world.Local(grade->Name, grade->NameEn),
                      world.Local(grade->RewardDesc, grade->RewardDescEn)});
  }
  return rows;
}

std::string TrophyRows(const Account& me) {
  std::string rows;
  for (const auto& [id, statistic] : Master::UserStatTemplate::Dict) {
    if (statistic->Name.starts_with(kDailyPrefix)) continue;
    // The player's counts are found by the statistic's name, not by its id in the table.
    rows += TableRow({me.world.Local(statistic->Desc, statistic->DescEn),
                      std::to_string(CountOf(me.Stats, statistic->Name))});
  }
  return rows;
}

// The texts come first, then at most one table, chosen by the page's id. Standings and trophies
// need a player; without one the page shows its texts alone.
std::string InfoPageOf(World& world, const InfoPage& page, const Account* me) {
  std::string body, rows;
  for (const std::string& text : world.inJapanese ? page.TextList : page.TextEnList) {
    body += Block(text);
  }
  if (page.Id == "info/pvp_reward") rows = GradeRows(world);
  if (page.Id == "info/pvp_top" && me) rows = StandingRows(*me);
  if (page.Id == "info/trophies" && me) rows = TrophyRows(*me);
  if (!rows.empty()) body += "<table>" + rows + "</table>";
  return Document(world, world.Local(page.Title, page.TitleEn), body);
}

// One request's dealings with one shop. Buy must run before List, which shows its notice and the
// tokens that are left. It holds references only, so it must not outlive the request.
class Exchange {
 public:
  Exchange(Account& me, const Master::ExchangeShop& shop, const PageRequest& request)
      : me_(me), world_(me.world), shop_(shop), request_(request) {}

  // Needs the word of the question that was asked last. So a page that is loaded again does not pay
  // again, and a link from elsewhere never pays. It ends with the price that was asked for.
  void Buy(const Master::ExchangeItem& offer) {
    // Taken out of the account before any check, so even a failed attempt uses it up.
    const std::string word = std::exchange(me_.ExchangeWord, "");
    // With no question open both words may be empty and equal, but an empty one does not end with
    // a price mark. If the price has changed since the question, nothing is bought. All refusals
    // are silent: the list follows without a notice.
    if (word != QueryValue(request_.query, "word") || !word.ends_with(PriceMark(offer))) return;
    // Question does not look at tokens or limits, so this is the check that counts, and it has to
    // precede the payment.
    if (!CanHave(offer)) return;
    me_.PayItem(shop_.StackItemId, offer.Price);
    // Had reads this count under the same key, and the limit is measured by it.
    ++me_.Exchanged[std::to_string(offer.Id)];
    me_.Count("exchange");
    me_.Send(Reward::OfText(offer.Action), "exchange", offer.Name, offer.NameEn);
    notice_ = Paragraph(TextOn("Server:EXCHANGE_DONE", offer));
  }

  // One tap does not spend what was long saved.
  std::string Question(const Master::ExchangeItem& offer) {
    // Replaces the word of any earlier question, so only the newest can be answered with Yes. Buy
    // compares the word undecoded, so it must consist of characters that an address carries
    // unchanged.
    me_.ExchangeWord = SecretText(12) + PriceMark(offer);
    return Paragraph(TextOn("Server:EXCHANGE_ASK", offer)) + "<p>" +
           Button(world_.Text("System:YES"),
                  AddressOf("buy", offer.Id) + "&word=" + me_.ExchangeWord) +
           "</p><p>" + Button(world_.Text("System:NO"), AddressOf("list", shop_.Id)) + "</p>";
  }

  std::string List() {
    // The notice is markup already, and empty unless Buy has succeeded in this request.
    std::string body =
        notice_ +
        Paragraph(Named("Server:EXCHANGE_OWNED",
                        TokenName() + " ×" + std::to_string(me_.ItemCount(shop_.StackItemId))));
    body += "<table>";
    for (const auto& [id, offer] : world_.rules.offers) {
      if (offer->ExchangeShopId == shop_.Id) body += RowOf(*offer);
    }
    return body + "</table>";
  }

 private:
  // The dash keeps prices apart that end alike: a word ending in "-130" does not end in "-30".
  static std::string PriceMark(const Master::ExchangeItem& offer) {
    return "-" + std::to_string(offer.Price);
  }
  int32_t Had(const Master::ExchangeItem& offer) const {
    return CountOf(me_.Exchanged, std::to_string(offer.Id));
  }
  bool IsSoldOut(const Master::ExchangeItem& offer) const {
    // A limit of 0 means none. With a limit of 3, the offer is sold out once 3 were had.
    return offer.Limit != 0 && Had(offer) >= offer.Limit;
  }
  // Shared by Buy and RowOf, so a row offers a button under the same conditions under which the
  // purchase goes through.
  bool CanHave(const Master::ExchangeItem& offer) const {
    return !IsSoldOut(offer) && me_.ItemCount(shop_.StackItemId) >= offer.Price;
  }

  std::string TokenName() const {
    const auto& token = *Master::StackItemTemplate::Dict.At(shop_.StackItemId);
    return world_.Local(token.Name, token.NameEn);
  }
  // Fills {0} with the goods, {1} with the token and {2} with the price. The result is plain text,
  // which Paragraph escapes.
  std::string TextOn(const char* code, const Master::ExchangeItem& offer) const {
    std::string text = world_.Text(code);
    ReplaceAll(text, "{0}", world_.Local(offer.Name, offer.NameEn));
    ReplaceAll(text, "{1}", TokenName());
    ReplaceAll(text, "{2}", std::to_string(offer.Price));
    return text;
  }
  // The device goes along in each link, since the next page finds the player by it. It is still
  // encoded as it came, so it must not be encoded again.
  std::string AddressOf(const std::string& page, int32_t number) const {
    return world_.address + kApiPath + "/exchange/" + page + "/" + std::to_string(number) +
           "?device_id=" + std::string(QueryValue(request_.query, "device_id"));
  }

  // Empty where the tables do not say what the goods are for.
  std::string UseOf(const Master::ExchangeItem& offer) const {
    // Reads the same text that Buy hands out. If there are several goods, the last one's
    // description stands, and cards come after items.
    const Reward goods = Reward::OfText(offer.Action);
    std::string use;
    for (const auto& item : goods.StackItems) {
      const auto& row = *Master::StackItemTemplate::Dict.At(item->Id);
      use = world_.Local(row.Desc, row.DescEn);
    }
    for (const auto& card : goods.Cards) {
      const auto& row = *Master::VornTemplate::Dict.At(card->CardId);
      use = world_.Local(row.SpecialText, row.SpecialTextEn);
    }
    // Returns markup with its own line break, so RowOf does not escape it again.
    return use.empty() ? "" : Escaped(use) + "<br>";
  }

  std::string Named(const std::string& name, const std::string& value) const {
    return world_.Text(name) + world_.Local("：", ": ") + value;
  }

  std::string RowOf(const Master::ExchangeItem& offer) const {
    std::string left;
    // Stays empty without a limit, and the row then shows the price alone. With a limit of 3 and
    // one had, 2 are left.
    if (offer.Limit != 0) {
      left = IsSoldOut(offer)
                 ? world_.Text("Server:EXCHANGE_SOLD_OUT")
                 : Named("Server:EXCHANGE_LEFT", std::to_string(offer.Limit - Had(offer)));
    }
    const std::string caption = world_.Text("Server:EXCHANGE_BUY");
    return "<tr><td><strong>" + Escaped(world_.Local(offer.Name, offer.NameEn)) + "</strong><br>" +
           UseOf(offer) +
           Escaped(Named("Server:EXCHANGE_PRICE", std::to_string(offer.Price)) +
                   (left.empty() ? "" : " / " + left)) +
           "</td><td>" +
           (CanHave(offer) ? Button(caption, AddressOf("ask", offer.Id))
                           : "<s>" + Escaped(caption) + "</s>") +
           "</td></tr>";
  }

  Account& me_;
  World& world_;
  const Master::ExchangeShop& shop_;
  const PageRequest& request_;
  std::string notice_;
};

// By its own number, else by that of its token.
std::shared_ptr<Master::ExchangeShop> FindShop(const Rules& rules, int32_t number) {
  // A shop's own number wins, even if another shop's token has the same one.
  if (auto shop = rules.shops.Find(number)) return shop;
  for (const auto& [id, shop] : rules.shops) {
    if (shop->StackItemId == number) return shop;
  }
  return nullptr;
}

std::optional<std::string> ExchangePage(World& world, const PageRequest& request, Account* me) {
  const std::vector<std::string_view> parts = Split(request.path, "/");
  constexpr std::string_view kPages[] = {"list", "ask", "buy"};
  // Page has checked the first part already. Anything but "exchange/", one of these words and a
  // number ends as not found.
  if (parts.size() != 3 || std::ranges::count(kPages, parts[1]) == 0) return std::nullopt;
  const std::optional<int32_t> number = ToInt32(parts[2]);
  if (!number) return std::nullopt;
  // The number means a shop or its token for "list", but an offer for "ask" and "buy". The offer
  // then names its shop.
  const auto offer = parts[1] == "list" ? nullptr : world.rules.offers.Find(*number);
  const auto shop = FindShop(world.rules, offer ? offer->ExchangeShopId : *number);
  if (!shop) return Document(world, world.Text("System:REFUSED_CLOSED"), "");
  // The shop's Option serves as its English name here.
  const std::string& title = world.Local(shop->Name, shop->Option);
  // Must precede the Exchange, which needs an account to refer to.
  if (!me) return Document(world, title, Paragraph(world.Text("Server:PAGE_NO_PLAYER")));
  Exchange exchange(*me, *shop, request);
  if (offer && parts[1] == "ask") return Document(world, title, exchange.Question(*offer));
  // Only "buy" gets here with an offer: "list" has none and "ask" has returned above.
  if (offer) exchange.Buy(*offer);
  return Document(world, title, exchange.List());
}

}  // namespace

std::optional<std::string> Page(World& world, PageRequest request) {
  // "info/trophies/" and "info/trophies" are the same page; an empty path is the index.
  if (request.path.ends_with('/')) request.path.remove_suffix(1);
  // Comes before the search for the page, so a known player's day begins whichever page is asked
  // for.
  Account* me = Visitor(world, request);
  const std::string path(request.path.empty() ? "index" : request.path);
  // A page may be written for one exact query. The whole query must fit, a device included;
  // otherwise the page for the bare path is taken.
  auto page = world.rules.pages.Find(path + "?" + std::string(request.query));
  if (!page) page = world.rules.pages.Find(path);
  if (page) return InfoPageOf(world, *page, me);
  // Tried after the text pages, so one of the same path would take precedence.
  if (request.path.starts_with("exchange/")) return ExchangePage(world, request, me);
  return std::nullopt;
}

}  // namespace gameserver
