#pragma once

// The keys and passwords of the program. They stand in a file that only its owner can read, made by
// the set-up with values of this machine's own, as settings named "Secret.<class>.<member>". They
// are apart from Configure, so that no server and no script can read or change one.

#include <string>
#include <string_view>

class Secrets {
 public:
  // Of "Secret.<name>". A missing one throws an error that names the setting.
  static const std::string& Get(std::string_view name);

  // Takes the settings of this text instead of the file's: tests and tools.
  static void Use(std::string_view settings);
};
