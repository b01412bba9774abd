-- Runs before anything else of the content is there: the game has only the index and this file. Here one
-- can have the downloader fetch more than the player's language needs at first.

-- The whole sample is small. It all comes in the usual order.
function FilterDownloadFiles(downloader, store) end
