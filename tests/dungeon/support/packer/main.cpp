// pack-test-content CONTENT OUT: the content packer, with the secrets of the tests.

#include <iostream>

#include "masterdata/packing/ContentPacker.h"
#include "tests/foundation/TestSecrets.h"

int main(int argumentCount, char** arguments) {
  if (argumentCount != 3) return 2;
  UseTestSecrets();
  try {
    Packing::PackContent(arguments[1], arguments[2]);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
