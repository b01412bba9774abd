-- Runs before anything else of the content is there: the game has only the index and this file. Here one
-- says what must come before the title.

-- The title reads all tables and scripts. Bundles come when something asks for them, the rest after that.
function FilterDownloadFiles(downloader, store)
  for name in pairs(store.bucket.Files) do
    if not name:find("%.ab$") then downloader:AppendFile(name) end
  end
end
