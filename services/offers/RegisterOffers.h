#pragma once

// Lists what layouts and scripts may name of this folder. Called at program start.
void RegisterOffers();
