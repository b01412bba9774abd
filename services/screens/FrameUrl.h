#pragma once

// The address of a frame. "ArmamentList?mode=sell" is the template "ArmamentList", opened with a
// query; "/ArmamentList?mode=sell" and the app's own link "tavrolin:///ArmamentList?mode=sell" are
// the same. An address of the web is no frame.

#include <string>
#include <string_view>

#include "services/screens/FrameOption.h"

class FrameUrl {
 public:
  explicit FrameUrl(std::string_view url);

  std::string name;  // of the template
  FrameOption::UrlParam query;

  bool IsWeb() const { return isWeb_; }
  void WriteTo(FrameOption& option) const;  // its Name and urlParam

 private:
  bool isWeb_;
};
