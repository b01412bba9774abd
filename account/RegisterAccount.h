#pragma once

// Lists what layouts and scripts may name of this room. Called at program start.
void RegisterAccount();
