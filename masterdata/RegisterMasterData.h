#pragma once

// Lists the rows and managers of the master data for layouts and scripts. Called at program start.
void RegisterMasterData();
