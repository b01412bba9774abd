#pragma once

// The vorn screens: the box with its modes (box/), the detail window (detail/), merges (merge/),
// the sale (sale/), party sets (party/), the menu that holds them (menu/) and the cells that every
// screen uses (cells/). Their layouts are in content/resources/Vorns/.
void RegisterVorns();
