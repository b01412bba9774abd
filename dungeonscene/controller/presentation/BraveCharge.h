#pragma once

class GameManager;

// The brave chain on its gauge.
class BraveCharge {
 public:
  // A spark flies from the hero to ball number `count`, and lights it unless the gauge has been set
  // meanwhile.
  static void Send(GameManager& gm, int count, float bonus);
  static void ShowChain(GameManager& gm, int count, float bonus);  // at once
};
