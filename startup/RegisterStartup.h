#pragma once

// From the first frame (boot/) through the download to the title, and from any scene to the next
// (flow/SceneChanger.h).

// Lists what layouts and scripts may name of this library. Called at program start.
void RegisterStartup();
