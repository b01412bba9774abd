#pragma once

#include <string>
#include <string_view>

// The parts of an address, as views of the text: "tavrolin://shop/list?tab=2#top". What the text
// does not have is empty.
struct Uri {
  explicit Uri(std::string_view text);

  std::string_view scheme;    // "tavrolin"
  std::string_view host;      // "shop", with a port when there is one
  std::string_view path;      // "/list"
  std::string_view query;     // "tab=2"
  std::string_view fragment;  // "#top"

  bool IsWeb() const;  // of http or https: other kinds of address reach into the device
  bool HasOriginOf(std::string_view other) const;  // the same scheme, host and port
  bool IsPrivate() const;  // nobody can listen in: https, or http within this machine
};

std::string PercentEncoded(std::string_view text);  // for a value in a query
