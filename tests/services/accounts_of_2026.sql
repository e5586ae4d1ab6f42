-- The tables of the accounts as of 25 December 2026. Don't change this file when you change a table.
PRAGMA foreign_keys=OFF;
BEGIN TRANSACTION;
CREATE TABLE players(
  id INTEGER PRIMARY KEY, playfab_id TEXT UNIQUE NOT NULL, title_id TEXT UNIQUE NOT NULL,
  created INTEGER NOT NULL, avatar TEXT NOT NULL DEFAULT '', device_token TEXT NOT NULL DEFAULT '',
  ban_reason TEXT NOT NULL DEFAULT '', banned_until TEXT NOT NULL DEFAULT '') STRICT;
INSERT INTO players VALUES(1,'986AE35BA45D7CF2','AF2BF6B1E37A9FD1',1766600000,'','','','');
CREATE TABLE logins(
  kind TEXT NOT NULL, name TEXT NOT NULL, player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  secret TEXT NOT NULL, UNIQUE(kind, name), UNIQUE(player, kind)) STRICT;
INSERT INTO logins VALUES('custom','a device',1,'');
CREATE TABLE documents(
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, key TEXT NOT NULL, value TEXT NOT NULL,
  UNIQUE(player, key)) STRICT;
CREATE TABLE currencies(
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, code TEXT NOT NULL, amount INTEGER NOT NULL,
  UNIQUE(player, code)) STRICT;
CREATE TABLE standings(
  season INTEGER NOT NULL, player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  trophies INTEGER NOT NULL, PRIMARY KEY(season, player)) STRICT, WITHOUT ROWID;
CREATE TABLE secrets(name TEXT PRIMARY KEY, value TEXT NOT NULL) STRICT;
INSERT INTO secrets VALUES('tokens','0000000000000000000000000000000000000000000000000000000000000000');
CREATE TABLE newcomers(player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE, due INTEGER NOT NULL) STRICT;
INSERT INTO newcomers VALUES(1,1767204800);
CREATE TABLE clans(
  id TEXT PRIMARY KEY, name TEXT NOT NULL, folded TEXT UNIQUE NOT NULL, info TEXT NOT NULL,
  version INTEGER NOT NULL DEFAULT 1, created INTEGER NOT NULL, updated INTEGER NOT NULL,
  trophies INTEGER AS (info->>'requiredTrophies') STORED, language TEXT AS (info->>'language') STORED) STRICT;
CREATE TABLE clan_members(
  player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE,
  clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE, role INTEGER NOT NULL,
  joined INTEGER NOT NULL) STRICT;
CREATE TABLE clan_outsiders(
  clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE,
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, kind INTEGER NOT NULL,
  until INTEGER NOT NULL, PRIMARY KEY(clan, player)) STRICT, WITHOUT ROWID;
CREATE TABLE clan_history(
  id INTEGER PRIMARY KEY, clan TEXT NOT NULL, said INTEGER NOT NULL, body TEXT NOT NULL) STRICT;
CREATE TABLE decks(tier INTEGER NOT NULL, deck TEXT NOT NULL, games INTEGER NOT NULL, wins INTEGER NOT NULL, PRIMARY KEY(tier, deck)) STRICT, WITHOUT ROWID;
CREATE TABLE battles(room TEXT PRIMARY KEY, ended INTEGER NOT NULL) STRICT;
CREATE TABLE league(player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE, day INTEGER NOT NULL, tier INTEGER NOT NULL, number INTEGER NOT NULL, wins INTEGER NOT NULL, entered INTEGER NOT NULL) STRICT;
CREATE TABLE weekly_dungeons(week TEXT NOT NULL, player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, wave INTEGER NOT NULL, points INTEGER NOT NULL, reached INTEGER NOT NULL, paid INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(week, player)) STRICT, WITHOUT ROWID;
CREATE TABLE clan_weeks(
  week TEXT NOT NULL, clan TEXT NOT NULL, wave INTEGER NOT NULL, points INTEGER NOT NULL,
  reached INTEGER NOT NULL, PRIMARY KEY(week, clan)) STRICT, WITHOUT ROWID;
CREATE TABLE clan_week_fighters(
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, week TEXT NOT NULL, clan TEXT NOT NULL,
  paid INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(player, week)) STRICT, WITHOUT ROWID;
CREATE TABLE last_season(one INTEGER PRIMARY KEY, number INTEGER NOT NULL, display_number INTEGER NOT NULL, started INTEGER NOT NULL) STRICT;
CREATE INDEX best_standings ON standings(season, trophies DESC, player);
CREATE INDEX newcomers_by_age ON newcomers(due);
CREATE INDEX clan_members_by_clan ON clan_members(clan, role, joined);
CREATE INDEX clan_outsiders_by_player ON clan_outsiders(player);
CREATE INDEX clan_history_of_clan ON clan_history(clan);
CREATE INDEX clan_history_by_age ON clan_history(said);
CREATE INDEX battles_by_age ON battles(ended);
CREATE INDEX stakes ON documents(player) WHERE key='.mirror_game';
CREATE INDEX league_groups ON league(day, tier, number);
CREATE INDEX best_of_week ON weekly_dungeons(week, wave DESC, points DESC, reached);
CREATE INDEX best_clans_of_week ON clan_weeks(week, wave DESC, points DESC, reached);
COMMIT;
