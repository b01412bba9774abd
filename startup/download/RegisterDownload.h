#pragma once

// Lists what layouts and scripts may name of the downloader. Called at program start.
void RegisterDownload();
