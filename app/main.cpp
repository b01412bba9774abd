#include <cstdio>

int main() {
  std::puts("Tavrolin: there is nothing to play yet.");
  return 0;
}
