-- The tables of a place with people, as they were before the store counted its steps.
CREATE TABLE replies (request TEXT PRIMARY KEY, data TEXT NOT NULL, sent_at INTEGER NOT NULL);
CREATE INDEX replies_by_age ON replies (sent_at);
CREATE TABLE files (id TEXT PRIMARY KEY, bucket TEXT NOT NULL, size INTEGER NOT NULL, player TEXT NOT NULL REFERENCES
  players (id) ON DELETE CASCADE, properties TEXT NOT NULL, created_at INTEGER NOT NULL, expires_at INTEGER NOT NULL,
  bytes BLOB NOT NULL);
CREATE INDEX files_by_age ON files (expires_at);
CREATE INDEX files_of_player ON files (player, bucket);
CREATE TABLE players ( id TEXT PRIMARY KEY, device TEXT UNIQUE, invite_code TEXT NOT NULL UNIQUE, number TEXT UNIQUE,
  registered_at INTEGER NOT NULL, invited INTEGER NOT NULL DEFAULT 0, record TEXT NOT NULL DEFAULT '', exposed TEXT
  NOT NULL DEFAULT '', profile TEXT NOT NULL DEFAULT '', ban_type TEXT, ban_reason TEXT, ban_reason_en TEXT,
  banned_until INTEGER NOT NULL DEFAULT 0);
CREATE TABLE tokens (fingerprint TEXT PRIMARY KEY, expires_at INTEGER NOT NULL, player TEXT NOT NULL REFERENCES
  players (id) ON DELETE CASCADE);
CREATE INDEX tokens_of_player ON tokens (player);
CREATE TABLE visits (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, visitor TEXT NOT NULL REFERENCES
  players (id) ON DELETE CASCADE, visited_at INTEGER NOT NULL, PRIMARY KEY (player, visitor));
CREATE INDEX visits_by_time ON visits (player, visited_at);
CREATE INDEX visits_of_visitor ON visits (visitor);
CREATE TABLE birthdays (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE, day INTEGER NOT NULL, month
  INTEGER NOT NULL, visibility INTEGER NOT NULL);
CREATE INDEX birthdays_by_date ON birthdays (month, day);
CREATE TABLE friend_requests (sender TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, receiver TEXT NOT NULL
  REFERENCES players (id) ON DELETE CASCADE, sent_at INTEGER NOT NULL, PRIMARY KEY (sender, receiver));
CREATE INDEX friend_requests_to ON friend_requests (receiver);
CREATE TABLE friends (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, friend TEXT NOT NULL REFERENCES
  players (id) ON DELETE CASCADE, favorite INTEGER NOT NULL DEFAULT 0, notify INTEGER NOT NULL DEFAULT 1, PRIMARY KEY
  (player, friend));
CREATE INDEX friends_of ON friends (friend);
CREATE TABLE inbox (id INTEGER PRIMARY KEY AUTOINCREMENT, player TEXT REFERENCES players (id) ON DELETE CASCADE, type
  TEXT NOT NULL, title TEXT NOT NULL, msg TEXT NOT NULL, link TEXT NOT NULL, gift TEXT NOT NULL, icon TEXT NOT NULL,
  seen INTEGER NOT NULL DEFAULT 0);
CREATE INDEX inbox_of_player ON inbox (player);
CREATE TABLE inbox_in_english (letter INTEGER PRIMARY KEY REFERENCES inbox (id) ON DELETE CASCADE, title TEXT NOT
  NULL, msg TEXT NOT NULL);
CREATE TABLE gifts (code TEXT PRIMARY KEY COLLATE NOCASE, version TEXT NOT NULL, reward TEXT NOT NULL, receiver TEXT
  REFERENCES players (id) ON DELETE CASCADE, uses INTEGER NOT NULL, expires_at INTEGER NOT NULL);
CREATE INDEX gifts_of_player ON gifts (receiver);
CREATE TABLE gift_uses (code TEXT NOT NULL COLLATE NOCASE REFERENCES gifts (code) ON DELETE CASCADE, player TEXT NOT
  NULL, used_at INTEGER NOT NULL, PRIMARY KEY (code, player));
CREATE TABLE gift_requests (code TEXT NOT NULL COLLATE NOCASE REFERENCES gifts (code) ON DELETE CASCADE, player TEXT
  NOT NULL, request TEXT NOT NULL, PRIMARY KEY (code, player));
CREATE TABLE gift_levels (code TEXT PRIMARY KEY COLLATE NOCASE REFERENCES gifts (code) ON DELETE CASCADE, level
  INTEGER NOT NULL);
CREATE TABLE pins (type INTEGER PRIMARY KEY, payload TEXT NOT NULL, message TEXT NOT NULL, pinned_at INTEGER NOT
  NULL);
CREATE TABLE votes (pin INTEGER NOT NULL REFERENCES pins (type) ON DELETE CASCADE, player TEXT NOT NULL REFERENCES
  players (id) ON DELETE CASCADE, vote TEXT NOT NULL, PRIMARY KEY (pin, player));
CREATE TABLE codes (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, purpose INTEGER NOT NULL, number
  TEXT NOT NULL, code TEXT NOT NULL, expires_at INTEGER NOT NULL, tries INTEGER NOT NULL DEFAULT 0, PRIMARY KEY
  (player, purpose));
CREATE TABLE sent_codes (number TEXT NOT NULL, sent_at INTEGER NOT NULL);
CREATE TABLE closed_chats (chat TEXT PRIMARY KEY);
CREATE TABLE reports ( reporter TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, reported TEXT NOT NULL
  REFERENCES players (id) ON DELETE CASCADE, sent_at INTEGER NOT NULL, fields TEXT NOT NULL);
CREATE INDEX reports_of_player ON reports (reported);
CREATE TABLE notifications (id INTEGER PRIMARY KEY AUTOINCREMENT, player TEXT NOT NULL REFERENCES players (id) ON
  DELETE CASCADE, title TEXT NOT NULL, body TEXT NOT NULL, properties TEXT NOT NULL, created_at INTEGER NOT NULL,
  expires_at INTEGER NOT NULL);
CREATE INDEX notifications_of_player ON notifications (player);
CREATE TABLE blocks (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, blocked TEXT NOT NULL REFERENCES
  players (id) ON DELETE CASCADE, created_at INTEGER NOT NULL, PRIMARY KEY (player, blocked));
CREATE TABLE scores (board TEXT NOT NULL, period INTEGER NOT NULL, player TEXT NOT NULL REFERENCES players (id) ON
  DELETE CASCADE, score INTEGER NOT NULL, collected INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (player, board, period));
CREATE INDEX scores_by_rank ON scores (board, period, score DESC, player);
CREATE TABLE privileges (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, what TEXT NOT NULL, kind
  INTEGER NOT NULL, ends_at INTEGER NOT NULL, PRIMARY KEY (player, what));
CREATE TABLE audiences (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, name TEXT NOT NULL, PRIMARY
  KEY (player, name));
CREATE TABLE challenge_progress (challenge TEXT NOT NULL, player TEXT NOT NULL REFERENCES players (id) ON DELETE
  CASCADE, steps INTEGER NOT NULL, PRIMARY KEY (challenge, player));
CREATE TABLE challenge_chances (challenge TEXT NOT NULL, player TEXT NOT NULL REFERENCES players (id) ON DELETE
  CASCADE, step INTEGER NOT NULL, cup INTEGER NOT NULL, chances INTEGER NOT NULL, PRIMARY KEY (challenge, player,
  step));
CREATE TABLE challenge_draws (challenge TEXT PRIMARY KEY, drawn_at INTEGER NOT NULL);
CREATE TABLE challenge_winners (challenge TEXT NOT NULL, cup INTEGER NOT NULL, player TEXT NOT NULL REFERENCES players
  (id) ON DELETE CASCADE, PRIMARY KEY (challenge, cup));
CREATE TABLE souvenirs (id INTEGER PRIMARY KEY AUTOINCREMENT, owner TEXT NOT NULL REFERENCES players (id) ON DELETE
  CASCADE, item INTEGER NOT NULL, num INTEGER NOT NULL, giver TEXT REFERENCES players (id) ON DELETE SET NULL,
  anonymous INTEGER NOT NULL, created_at INTEGER NOT NULL);
CREATE INDEX souvenirs_of_owner ON souvenirs (owner);
CREATE INDEX souvenirs_of_giver ON souvenirs (giver);
CREATE INDEX souvenirs_by_item ON souvenirs (item, num);
CREATE TABLE paid_tournaments (period INTEGER PRIMARY KEY);
CREATE TABLE boosters (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE, multiplier REAL NOT NULL,
  began_at INTEGER NOT NULL, ends_at INTEGER NOT NULL);
CREATE TABLE link_names (name TEXT PRIMARY KEY, player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE);
CREATE TABLE brought_friends (friend TEXT PRIMARY KEY, inviter TEXT NOT NULL REFERENCES players (id) ON DELETE
  CASCADE, step INTEGER NOT NULL, code TEXT NOT NULL);
CREATE INDEX friends_by_inviter ON brought_friends (inviter, step);
CREATE TABLE diamonds (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE, total INTEGER NOT NULL);
CREATE TABLE auctions (id INTEGER PRIMARY KEY, begins_at INTEGER NOT NULL UNIQUE, ends_at INTEGER NOT NULL, avatar
  INTEGER NOT NULL, is_settled INTEGER NOT NULL DEFAULT 0);
CREATE TABLE auction_bids (auction INTEGER NOT NULL REFERENCES auctions (id) ON DELETE CASCADE, player TEXT NOT NULL
  REFERENCES players (id) ON DELETE CASCADE, name TEXT NOT NULL, bid INTEGER NOT NULL, PRIMARY KEY (auction, bid));
CREATE INDEX auction_bids_of_player ON auction_bids (player);
CREATE TABLE taken_copies (record TEXT NOT NULL, item TEXT NOT NULL, player TEXT NOT NULL, PRIMARY KEY (record, item,
  player));
CREATE TABLE clans (id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL UNIQUE COLLATE NOCASE, flag INTEGER NOT
  NULL, level INTEGER NOT NULL DEFAULT 1, donate INTEGER NOT NULL DEFAULT 0, score INTEGER NOT NULL DEFAULT 0,
  min_level INTEGER NOT NULL DEFAULT 20, is_open INTEGER NOT NULL DEFAULT 1, bio TEXT NOT NULL DEFAULT '', rules TEXT
  NOT NULL DEFAULT '', permissions TEXT NOT NULL DEFAULT '', cups TEXT NOT NULL DEFAULT '[]', chosen INTEGER NOT NULL
  DEFAULT 0, place INTEGER, is_paid INTEGER NOT NULL DEFAULT 0, duel_day INTEGER NOT NULL DEFAULT 0, duels INTEGER NOT
  NULL DEFAULT 0);
CREATE TABLE clan_members (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE, clan INTEGER NOT NULL
  REFERENCES clans (id) ON DELETE CASCADE, is_creator INTEGER NOT NULL DEFAULT 0, is_admin INTEGER NOT NULL DEFAULT 0,
  is_dueller INTEGER NOT NULL DEFAULT 0, donate INTEGER NOT NULL DEFAULT 0, score INTEGER NOT NULL DEFAULT 0, duels
  INTEGER NOT NULL DEFAULT 0, joined INTEGER NOT NULL);
CREATE INDEX members_of_clan ON clan_members (clan, joined);
CREATE TABLE clan_stones (clan INTEGER NOT NULL REFERENCES clans (id) ON DELETE CASCADE, kind INTEGER NOT NULL, count
  INTEGER NOT NULL DEFAULT 1, donate INTEGER NOT NULL DEFAULT 0, end_date INTEGER NOT NULL DEFAULT 0, PRIMARY KEY
  (clan, kind));
CREATE TABLE clan_requests (clan INTEGER NOT NULL REFERENCES clans (id) ON DELETE CASCADE, player TEXT NOT NULL
  REFERENCES players (id) ON DELETE CASCADE, asked_at INTEGER NOT NULL, PRIMARY KEY (clan, player));
CREATE TRIGGER clan_succession AFTER DELETE ON clan_members BEGIN UPDATE clan_members SET is_creator = 1 WHERE
  OLD.is_creator AND player = (SELECT player FROM clan_members WHERE clan = OLD.clan ORDER BY is_admin DESC, donate
  DESC, joined LIMIT 1); DELETE FROM clans WHERE id = OLD.clan AND NOT EXISTS (SELECT 1 FROM clan_members WHERE clan =
  OLD.clan); END;
CREATE TABLE clan_calendar (first INTEGER NOT NULL, stage INTEGER NOT NULL);
CREATE TABLE clan_duels (room TEXT NOT NULL, player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, clan
  INTEGER NOT NULL REFERENCES clans (id) ON DELETE CASCADE, season INTEGER NOT NULL, day INTEGER NOT NULL, map_cups
  INTEGER NOT NULL, cups INTEGER NOT NULL DEFAULT 0, mark TEXT NOT NULL DEFAULT '', report TEXT, PRIMARY KEY (room,
  player));
CREATE INDEX duels_of_player ON clan_duels (player, season);
CREATE TABLE comments (id INTEGER PRIMARY KEY AUTOINCREMENT, subject TEXT NOT NULL, item INTEGER NOT NULL, player TEXT
  NOT NULL REFERENCES players (id) ON DELETE CASCADE, message TEXT NOT NULL, answers INTEGER REFERENCES comments (id)
  ON DELETE SET NULL, written_at INTEGER NOT NULL, edited_at INTEGER);
CREATE TABLE comment_votes (comment INTEGER NOT NULL REFERENCES comments (id) ON DELETE CASCADE, player TEXT NOT NULL
  REFERENCES players (id) ON DELETE CASCADE, is_like INTEGER NOT NULL, PRIMARY KEY (comment, player));
CREATE INDEX comments_of_item ON comments (subject, item);
CREATE INDEX comments_of_player ON comments (player);
CREATE INDEX comments_by_answered ON comments (answers);
CREATE INDEX comment_votes_of_player ON comment_votes (player);
CREATE TABLE cinema_views (item INTEGER PRIMARY KEY, count INTEGER NOT NULL);
CREATE TABLE cinema_likes (item INTEGER NOT NULL, player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,
  PRIMARY KEY (item, player));
CREATE INDEX cinema_likes_of_player ON cinema_likes (player);
CREATE TABLE cities (id INTEGER PRIMARY KEY AUTOINCREMENT, owner TEXT NOT NULL REFERENCES players (id) ON DELETE
  CASCADE, name TEXT NOT NULL, settings TEXT NOT NULL, map TEXT NOT NULL, renames INTEGER NOT NULL DEFAULT 0, views
  INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL, edited_at INTEGER);
CREATE TABLE city_likes (city INTEGER NOT NULL REFERENCES cities (id) ON DELETE CASCADE, player TEXT NOT NULL
  REFERENCES players (id) ON DELETE CASCADE, liked_at INTEGER NOT NULL, PRIMARY KEY (city, player));
CREATE TABLE city_visits (city INTEGER NOT NULL REFERENCES cities (id) ON DELETE CASCADE, player TEXT NOT NULL
  REFERENCES players (id) ON DELETE CASCADE, visited_at INTEGER NOT NULL, PRIMARY KEY (city, player));
CREATE INDEX cities_of_owner ON cities (owner);
CREATE INDEX city_likes_of_player ON city_likes (player);
CREATE INDEX city_visits_of_player ON city_visits (player);
CREATE TRIGGER city_ends AFTER DELETE ON cities BEGIN DELETE FROM comments WHERE subject = 'city' AND item = old.id;
  END;
CREATE TABLE music_statistics (music_id INTEGER PRIMARY KEY, listen_count INTEGER NOT NULL, purchase_count INTEGER NOT
  NULL);
CREATE TABLE residents (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE, place INTEGER NOT NULL);
CREATE TABLE greeted (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE);
CREATE TABLE newcomers (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE);
CREATE TABLE chat_messages ( id INTEGER PRIMARY KEY AUTOINCREMENT, channel TEXT, sender TEXT NOT NULL, receiver TEXT,
  message TEXT, properties TEXT, ttl INTEGER NOT NULL, created_at INTEGER NOT NULL, edited_at INTEGER, ends_at INTEGER
  NOT NULL);
CREATE INDEX chat_of_channel ON chat_messages (channel, id);
CREATE INDEX chat_of_sender ON chat_messages (sender, receiver);
CREATE INDEX chat_of_receiver ON chat_messages (receiver, sender);
CREATE INDEX chat_by_end ON chat_messages (ends_at);
CREATE TRIGGER chat_of_deleted AFTER DELETE ON players BEGIN DELETE FROM chat_messages WHERE sender = OLD.id; DELETE
  FROM chat_messages WHERE receiver = OLD.id; END;
