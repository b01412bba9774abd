#include "tools/gameserver/Pages.h"

namespace {

struct Text {
  std::string_view path;  // without a '/' at its end
  std::string_view title, title_ja;
  std::string_view body, body_ja;
};

constexpr Text kPages[] = {
    {"", "Tavrolin", "タヴロリン",
     "The server of this machine. When it rests, the game rests with it.",
     "この端末のサーバーです。サーバーが休むと、ゲームもお休みします。"},
    {"app_info", "News", "お知らせ",
     "You play on your own machine: nothing happens here that you do not start yourself.",
     "ひとりで遊ぶサーバーです。イベントのお知らせはありません。"},
    {"help", "Help", "ヘルプ",
     "Tap a cell to walk there, and a monster next to you to strike it. Vorns lend you their "
     "skills. Whoever falls loses what was found on the way, so turn back in time.",
     "マスをタップすると歩き、となりの敵をタップすると攻撃します。ヴォルンは特技で助けてくれます。"
     "倒れると拾ったものを失うので、早めに引き返しましょう。"},
    {"guide", "Guide", "遊びかた",
     "Choose three vorns, take a weapon and a shield, and go down the stairs.",
     "ヴォルンを３体選び、武器と盾を持って、階段を降りていきましょう。"},
    {"moving_code", "Moving your account", "データの引きつぎ",
     "Accounts of this server stay on this machine.",
     "このサーバーのデータは、この端末から動かせません。"},
    {"_qt_develop_web", "For developers", "開発者向け", "There is nothing to set here.",
     "ここで設定できるものはありません。"},
    {"about_duel", "About duels", "決闘について",
     "Two parties fight by themselves. What counts is whom you send, and in which order.",
     "ふたつのパーティが自動で戦います。だれをどの順番で出すかが勝負の分かれ目です。"},
    {"about_tower", "About the tower", "塔について",
     "One battle after the other, without a rest in between. Items heal your party.",
     "休みなしの連戦です。アイテムでパーティを回復しながら登りましょう。"},
    {"credit", "Credits", "クレジット", "Made by the people of Tavrolin.", "タヴロリン制作チーム"},
    {"privacy-policy", "Privacy", "プライバシーポリシー",
     "This server keeps your account in a file on this machine and sends nothing anywhere.",
     "データはこの端末のファイルに保存され、外部には送信されません。"},
    {"terms-and-conditions", "Terms", "利用規約", "Play fair, and take a break now and then.",
     "ずるをせず、ときどき休みながら遊んでください。"},
};

constexpr std::string_view kStyle =
    "body{margin:0;padding:2em 1.5em;background:#f4ead2;color:#4a3022;font:1.1em/1.6 sans-serif}"
    "h1{font-size:1.4em;border-bottom:2px solid #c89a4a}";

}  // namespace

std::optional<std::string> Page(std::string_view path, bool inJapanese) {
  if (path.ends_with('/')) path.remove_suffix(1);
  for (const Text& text : kPages) {
    if (text.path != path) continue;
    std::string page = "<!DOCTYPE html>\n<html lang=\"";
    page.append(inJapanese ? "ja" : "en")
        .append("\"><head><meta charset=\"utf-8\">")
        .append("<meta name=\"viewport\" content=\"width=device-width\"><title>")
        .append(inJapanese ? text.title_ja : text.title)
        .append("</title><style>")
        .append(kStyle)
        .append("</style></head><body><h1>")
        .append(inJapanese ? text.title_ja : text.title)
        .append("</h1><p>")
        .append(inJapanese ? text.body_ja : text.body)
        .append("</p></body></html>\n");
    return page;
  }
  return std::nullopt;
}
