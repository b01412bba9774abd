#pragma once

// Registers the shop and the menus beside it: presents, options, quests and friends.
void RegisterShop();
