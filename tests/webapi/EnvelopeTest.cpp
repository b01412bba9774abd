/*
 * Checks the sealed form in which requests and answers travel, and the jar that keeps cookies.
 * Requests are sealed by Encrypt and opened by OpenRequest, answers by SealAnswer and Decrypt, so
 * each direction is tried there and back. The fixture sets a fixed key and start vector before
 * each test, which makes the sealed bytes repeatable and lets one of them be compared with bytes
 * made elsewhere.
 */
#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "foundation/store/Secrets.h"
#include "webapi/Cookie.h"
#include "webapi/WebAPIEncDec.h"

namespace WebApiManagerLib {
namespace {

using namespace std::string_literals;

std::string Hex(std::string_view bytes) {
  std::string text;
  for (const char byte : bytes) {
    // Where char is signed, a byte from 0x80 up would be negative and its shift would give a
    // negative index; the cast prevents that.
    text += "0123456789abcdef"[uint8_t(byte) >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

class EnvelopeTest : public testing::Test {
 protected:
  EnvelopeTest() {
    // 32 and 16 characters: the lengths of an AES-256 key and of one AES block.
    Secrets::Use(
        "Secret.WebAPIEncDec.WEBAPI_AES_KEY=0123456789abcdefghijklmnopqrstuv\n"
        "Secret.WebAPIEncDec.WEBAPI_AES_IV=ABCDEFGHIJKLMNOP");
  }
};

TEST_F(EnvelopeTest, SealsRequestsAsTheServerReadsThem) {
  // The enciphered part was made with the openssl program.
  EXPECT_EQ(Hex(WebAPIEncDec::Encrypt("", 0)), "01100000004604712548de46b6ca92e0c4dc1bf585");
  // The 12 characters and the sequence number fill 16 bytes, and a full block still needs padding,
  // so a second one follows: 32 bytes after the 5 of the head.
  const std::string full = WebAPIEncDec::Encrypt("{\"name\":\"a\"}", -2);  // fills its block
  EXPECT_EQ(full.size(), 5u + 32);
  // The head is a 1 and then the length, 0x20 = 32, lowest byte first. The s suffix keeps the zero
  // bytes, at which a plain literal would end.
  EXPECT_EQ(full.substr(0, 5), "\1\x20\0\0\0"s);
  EXPECT_EQ(WebAPIEncDec::OpenRequest(full).sequence, -2);
  EXPECT_EQ(WebAPIEncDec::OpenRequest(full).text, "{\"name\":\"a\"}");
}

TEST_F(EnvelopeTest, OpensAnswersOfEveryLength) {
  // A head of zeros announces no content, which is an empty answer and no error.
  EXPECT_EQ(WebAPIEncDec::Decrypt("\0\0\0\0\0"s), "");
  // One byte, exactly one block, and one byte more than a block.
  for (const size_t length : {1u, 16u, 17u}) {
    const std::string text(length, 'x');
    // The length in the head ends the content, so bytes after it do no harm.
    EXPECT_EQ(WebAPIEncDec::Decrypt(WebAPIEncDec::SealAnswer(text) + "more"), text);
  }
}

TEST_F(EnvelopeTest, RefusesWhatIsCutOff) {
  // 17 characters take two blocks, which with the head makes 37 bytes. Cut at 4 the head is
  // incomplete, and cut at 36 the last byte is missing; the last case announces far more than
  // follows.
  const std::string answer = WebAPIEncDec::SealAnswer(std::string(17, 'x'));
  for (const std::string& bytes :
       {""s, answer.substr(0, 4), answer.substr(0, 36), "\1\xFF\xFF\xFF\xFF"s + answer}) {
    EXPECT_THROW(WebAPIEncDec::Decrypt(bytes), engine::Error) << Hex(bytes);
    EXPECT_THROW(WebAPIEncDec::OpenRequest(bytes), engine::Error) << Hex(bytes);
  }
}

TEST(CookieTest, KeepsTheLastValueInTheFirstPlace) {
  Cookie jar;
  EXPECT_EQ(jar.ToString(), "");
  // Either spelling of the header counts, but not "COOKIE". Attributes are dropped, a part without
  // an equals sign is ignored, and "a=b=c" keeps only "b".
  jar.ParseResponseHeader({{"SET-COOKIE", "sid=abc; Path=/; Secure"},
                           {"Set-Cookie", "lang=ja"},
                           {"COOKIE", "other=1"},
                           {"SET-COOKIE", "nothing; Path=/"},
                           {"SET-COOKIE", "a=b=c"}});
  // The new value takes the place of the old one, so sid stays in front of lang.
  jar.ParseResponseHeader({{"SET-COOKIE", "sid=def"}});
  EXPECT_EQ(jar.ToString(), "sid=def;lang=ja;a=b;");
  jar.Clear();
  EXPECT_EQ(jar.ToString(), "");
}

}  // namespace
}  // namespace WebApiManagerLib
