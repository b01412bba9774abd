/*
 * Resolves a link with curl's own URL parser and lets only http and https through.
 */
#include "media/pages/PageAddress.h"

#include <memory>

#include <curl/curl.h>

namespace media {
namespace {

// Read by the library that will fetch it, so that both see the same host.
class ParsedAddress {
 public:
  bool Follow(const std::string& link) {
    return curl_url_set(url_.get(), CURLUPART_URL, link.c_str(), 0) == CURLUE_OK;
  }

  std::string Part(CURLUPart part) const {
    char* text = nullptr;
    curl_url_get(url_.get(), part, &text, 0);
    const std::unique_ptr<char, void (*)(void*)> owned(text, curl_free);
    return text ? text : "";
  }

 private:
  std::unique_ptr<CURLU, void (*)(CURLU*)> url_{curl_url(), curl_url_cleanup};
};

}  // namespace

std::string ResolveAddress(const std::string& base, const std::string& link) {
  // A colon marks a scheme only if it comes before any slash, question mark or hash: "a/b:c" is
  // relative.
  const size_t mark = link.find_first_of(":/?#");
  const bool hasScheme = mark != std::string::npos && link[mark] == ':';
  ParsedAddress parsed;
  // Curl takes a link set on a filled handle as relative to what is there, so the base goes first.
  if ((!hasScheme && !parsed.Follow(base)) || !parsed.Follow(link)) return {};
  const std::string scheme = parsed.Part(CURLUPART_SCHEME);
  return scheme == "http" || scheme == "https" ? parsed.Part(CURLUPART_URL) : "";
}

}  // namespace media
