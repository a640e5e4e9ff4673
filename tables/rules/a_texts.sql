-- All texts in one place. checks.sql complains about a key that stands twice.
CREATE TEMP TABLE repeated_texts AS SELECT texts_world.rowid AS place, key FROM texts_world JOIN texts USING (key);
INSERT OR IGNORE INTO texts SELECT * FROM texts_world;

-- Players hear of a buff by its name when it begins, and that it is over when it ends.
INSERT OR IGNORE INTO texts SELECT 'Buff_Begin_Tips_' || id, en, zh FROM buffs JOIN texts ON key = i18n_name;
INSERT OR IGNORE INTO texts SELECT 'Buff_End_Tips_' || id, en || ': over', zh || '结束' FROM buffs JOIN texts ON key = i18n_name;
INSERT OR IGNORE INTO texts SELECT 'Skill_Tips_' || skill.id, en || '!', zh || '！' FROM skill_designs AS skill JOIN texts ON key = 'Skill_' || skill.id;

-- What a chest gives for certain, and what each of its draws may bring.
INSERT OR IGNORE INTO texts
SELECT 'Chest_Odds_' || level, head.en || '\n' || odds.en, head.zh || '\n' || odds.zh
FROM levels JOIN texts AS head ON head.key = 'Chest_Draws_' || level JOIN texts AS odds ON odds.key = 'Chest_Odds';

-- "Not enough ..." for all that a price can ask for.
INSERT OR IGNORE INTO texts
SELECT id || 'NotEnought', 'Not enough ' || lower(en), zh || '不足' FROM items JOIN texts ON key = i18n_name WHERE sub_family_id IN (1, 2);
