/*
 * Keeps running totals for each song in a table that `PrepareSongs` must create first.
 */
#include "server/players/Songs.h"

namespace veloria::server::players {

void PrepareSongs(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS music_statistics (music_id INTEGER PRIMARY KEY, listen_count INTEGER NOT NULL,"
      " purchase_count INTEGER NOT NULL)");
}

void CountSong(Core& core, std::int64_t song, int heard, int bought) {
  // A song's first count inserts its row; later ones add to it: 5 stored and 2 heard make 7.
  core.database.Query(
      "INSERT INTO music_statistics VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET"
      " listen_count = listen_count + excluded.listen_count, purchase_count = purchase_count + excluded.purchase_count",
      {song, heard, bought});
}

}  // namespace veloria::server::players
