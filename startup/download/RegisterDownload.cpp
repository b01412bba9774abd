/*
 * Leaves everything to FileDownloader, which registers its two enumerations along with itself.
 */
#include "startup/download/RegisterDownload.h"

#include "startup/download/FileDownloader.h"

void RegisterDownload() { FileManager::FileDownloader::Register(); }
