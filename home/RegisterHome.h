#pragma once

// Lists what layouts and scripts may name of this library. Called at program start.
void RegisterHome();
