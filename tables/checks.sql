-- References that stand inside JSON values, and what else has to hold between the tables. Each query answers the rows
-- that are wrong: table, rowid, what is wrong.

-- Texts
SELECT 'i18n_languages', rowid, 'rules/texts.sql has no texts in ' || keyname
FROM i18n_languages WHERE id NOT IN (SELECT language_id FROM i18n_translations);
SELECT 'i18n_languages', rowid, 'rules/events.sql has no texts in ' || keyname
FROM i18n_languages WHERE NOT EXISTS (SELECT 1 FROM activities WHERE instr(i18n_name, '"Language": ' || i18n_languages.id || ','));

SELECT 'texts_world', place, 'the key ' || key || ' stands in the folder texts too' FROM repeated_texts;

SELECT 'texts', texts.rowid, 'placeholder {' || (level - 1) || '} is missing in a language'
FROM texts JOIN levels ON level <= 18
WHERE (en GLOB '*{' || (level - 1) || '[:}]*') <> (zh GLOB '*{' || (level - 1) || '[:}]*');

SELECT 'skill_designs', skill.rowid, 'the description asks for more numbers than the skill has'
FROM skill_designs AS skill JOIN texts ON key = 'Skill_Des_' || skill.id
WHERE (en LIKE '%{0}%') + (en LIKE '%{1}%') > (SELECT count(*) FROM figures WHERE figures.skill = skill.id AND level = 1);

SELECT 'skill_designs', rowid, 'the button of the third place only explains: nobody could use it'
FROM skill_designs WHERE place = 3 AND type = 2;

SELECT 'buffs', buffs.rowid, 'the text ' || prefix || id || ' is missing'
FROM buffs JOIN (SELECT 'Buff_Begin_Tips_' AS prefix UNION SELECT 'Buff_End_Tips_') WHERE prefix || id NOT IN (SELECT key FROM texts);

-- Buffs that change the damage of a hit do nothing at any other moment
SELECT 'buffs', rowid, 'changes the damage of a hit, so effect_pos must be 5'
FROM buffs WHERE id IN (26, 1018, 1024) AND effect_pos <> 5;
-- Of several such buffs only the first one acts on a hit
SELECT 'effects', rowid, 'buff ' || pick(parameters, '/2') || ' would keep all others from acting on hits, for good'
FROM effects WHERE pick(parameters, '/0') = 3 AND pick(parameters, '/2') IN (26, 1018, 1024) AND pick(parameters, '/3') < 0;

SELECT 'skill_effects', rowid, 'there is no kind of effect ' || CAST(substr(parameters, 2) AS INTEGER)
FROM skill_effects
WHERE CAST(substr(parameters, 2) AS INTEGER) NOT BETWEEN 1 AND 24 AND CAST(substr(parameters, 2) AS INTEGER) NOT BETWEEN 100 AND 105;

-- Whom a buff is for. Enemies in range and in sight (8, 9) are picked by the client, which does so for two skills alone.
CREATE TEMP TABLE given_buffs AS
SELECT rowid AS place, skill, pick(replace(parameters, '@', 0), '/1') AS target, pick(replace(parameters, '@', 0), '/2') AS buff,
       pick(replace(parameters, '@', 0), '/3') AS seconds
FROM skill_effects WHERE pick(replace(parameters, '@', 0), '/0') = 3;
SELECT 'skill_effects', place, 'reaches nobody: only the skills 200302 and 230302 pick enemies for the target ' || target
FROM given_buffs WHERE target IN (8, 9) AND skill NOT IN (200302, 230302);
SELECT 'skill_effects', place, 'reaches nobody: buffs know no target ' || target
FROM given_buffs WHERE target NOT IN (1, 2, 3, 8, 9, 10);
-- Icons over a tank are for what lasts a short while, such as a fire
SELECT 'skill_effects', place, 'the icon of buff ' || buff || ' would hang on the tank for the whole battle'
FROM given_buffs JOIN buffs ON buffs.id = buff WHERE seconds = -2 AND icon <> '';

-- Skills: the buffs that their effects give, the weapons that they fire, the robots that they call
SELECT 'skills', rowid, 'effect ' || effect || ' is not in effects'
FROM (SELECT skills.rowid AS rowid, pick(substr(effects, 1, instr(effects, '|') - 1), '/' || (levels.level - 1)) AS effect
      FROM skills JOIN levels ON levels.level <= 4)
WHERE effect NOT IN (SELECT id FROM effects);

SELECT 'effects', rowid, 'buff ' || pick(parameters, '/2') || ' is not in buffs'
FROM effects WHERE pick(parameters, '/0') = 3 AND pick(parameters, '/2') NOT IN (SELECT id FROM buffs);

SELECT 'effects', rowid, 'weapon ' || pick(parameters, '/1') || ' is not in tank_components'
FROM effects WHERE pick(parameters, '/0') IN (100, 101, 105) AND pick(parameters, '/1') NOT IN (SELECT id FROM tank_components);

SELECT 'skill_weapons', rowid, keyname || ' takes the place of the main gun, so it needs a reload'
FROM skill_weapons WHERE reload <= 0 AND EXISTS (SELECT * FROM skill_effects WHERE parameters LIKE '[105, #' || skill_weapons.id || '%');

SELECT 'effects', rowid, 'robot ' || pick(parameters, '/1') || ' is not in battle_robots'
FROM effects WHERE pick(parameters, '/0') = 20 AND pick(parameters, '/1') NOT IN (SELECT id FROM battle_robots);

SELECT 'sub_tanks', rowid, 'skill ' || skill || ' is not in skills'
FROM (SELECT sub_tanks.rowid AS rowid, pick(unlock_skills, '/' || (2 * levels.level - 1)) AS skill FROM sub_tanks JOIN levels ON levels.level <= 4)
WHERE skill NOT IN (SELECT id FROM skills);

SELECT kind, place, 'skill ' || skill || ' is described with ' || told || ', but its figures are ' || shown
FROM (SELECT kind, place, skills.id AS skill, pick(texts.en, '/' || skills.id) AS shown,
             replace(substr(i18n_description_val, 2, instr(i18n_description_val || ',', ',') - 2), ']', '') AS told
      FROM (SELECT 'sub_tanks' AS kind, rowid AS place, tank_id AS owner, level, i18n_upgrade AS key FROM sub_tanks
            UNION ALL SELECT 'sub_crews', rowid, crew_id, level, i18n_upgrade FROM sub_crews) AS owned
      JOIN texts USING (key) JOIN skill_growth AS growth USING (owner, level)
      JOIN skills ON skills.id = growth.skill AND skills.level = growth.now WHERE key <> 'Upgrade_None')
WHERE told <> '' AND shown NOT LIKE '%:"' || replace(told, '%', '_') || '"%' AND shown NOT LIKE '%:"' || replace(told, '%', '_') || '<%';

SELECT 'skill_effects', design.rowid, 'is told as a share at one level and as a plain number at another'
FROM figures AS told JOIN skill_effects AS design ON design.id = told.effect AND design.figure = told.figure
GROUP BY design.id HAVING count(DISTINCT instr(value, '%') > 0) > 1;

-- Items: the end of an id names the tank or crew member that the item belongs to
SELECT 'items', rowid, 'belongs to tank ' || (id % 10000) || ', which is not in tanks'
FROM items WHERE sub_family_id IN (50, 60, 61, 140) AND id % 10000 <> 0 AND id % 10000 NOT IN (SELECT id FROM tanks);

SELECT 'items', rowid, 'belongs to crew member ' || (id % 100000) || ', who is not in crews'
FROM items WHERE sub_family_id = 52 AND id % 100000 NOT IN (SELECT id FROM crews);

SELECT 'items', rowid, 'a modifier needs part, property, kind of change and value'
FROM items WHERE sub_family_id IN (60, 61) AND (pick(effect, '/0/3') IS NULL OR pick(effect, '/0/1') NOT IN (SELECT id FROM tank_properties));

SELECT 'items', rowid, 'buff ' || pick(effect, '/buffs/0/0') || ' is not in buffs'
FROM items WHERE sub_family_id = 150 AND pick(effect, '/buffs/0/0') NOT IN (SELECT id FROM buffs);

-- Battles: the robots that their parameters name
CREATE TEMP TABLE wave_robots AS
SELECT battles.rowid AS place, pick(battle_parameters, '/pve/0/robots/' || (wave.level - 1) || '/robot/' || (level.level - 1) || '/robotId') AS robot
FROM battles JOIN levels AS wave ON wave.level <= 6 JOIN levels AS level ON level.level <= 6 WHERE battle_mode_id = 6;
SELECT 'battles', place, 'robot ' || robot || ' is not in battle_robots'
FROM (SELECT rowid AS place, pick(battle_parameters, '/alliance1/bossId') AS robot FROM battles
      UNION ALL SELECT rowid, pick(battle_parameters, '/alliance2/bossId') FROM battles
      UNION ALL SELECT place, robot FROM wave_robots)
WHERE robot NOT IN (SELECT id FROM battle_robots);
SELECT 'battles', place, 'robot ' || robot || ' of a wave has no weapon'
FROM wave_robots WHERE robot IN (SELECT id FROM fleet WHERE kind IN (18, 19));

-- Energy can only change health, damage and penetration, which the server counts: clients drive and fire as before
SELECT 'battles', battles.rowid, 'energy would change the property ' || pick(battle_parameters, place) || ' in vain'
FROM battles JOIN (SELECT '/resource/properties/' || (level - 1) || '/1' AS place FROM levels WHERE level <= 4)
WHERE pick(battle_parameters, place) NOT IN (3, 53, 54);

SELECT 'battles', rowid, 'the difficulty has to be the last digit of the id and one more'
FROM battles WHERE battle_mode_id = 6 AND pick(battle_parameters, '/pve/0/hard') IS NOT id % 10 + 1;

SELECT 'battles', rowid, 'no side has a place to begin' FROM battles WHERE id NOT IN (SELECT battle_id FROM respawn_locations);
SELECT 'battles', battles.rowid, 'stands in no slot of battle_mode_slots.txt, so nobody can choose it'
FROM battles WHERE battle_mode_id <> 5 AND NOT EXISTS (SELECT 1 FROM battle_mode_slots WHERE instr(team_battle_list || solo_battle_list, battles.id));

SELECT 'battle_modes', rowid, 'has no rooms' FROM battle_modes WHERE id NOT IN (SELECT mode_id FROM mode_rooms);

SELECT 'mode_rooms', next.rowid, 'has weaker opponents than the room before'
FROM mode_rooms AS last JOIN mode_rooms AS next ON next.mode_id = last.mode_id AND next.room_level = last.room_level + 1
WHERE next.min_ai_level < last.min_ai_level OR next.max_ai_level < last.max_ai_level;
SELECT 'mode_rooms', rowid, 'nobody plays here for the computer'
FROM mode_rooms WHERE NOT EXISTS (SELECT 1 FROM battle_robots WHERE battle_mode_id = mode_id AND battle_robots.room_level = mode_rooms.room_level);

-- Progress: look-ups stop at the first threshold above a value
SELECT 'player_ranks', next.rowid, 'needs more experience than the level before'
FROM player_ranks AS last JOIN player_ranks AS next ON next.rowid = last.rowid + 1 WHERE next.required_experience <= last.required_experience;
SELECT 'military_ranks', next.rowid, 'needs more cups than the rank before'
FROM military_ranks AS last JOIN military_ranks AS next ON next.rowid = last.rowid + 1 WHERE next.required_cups <= last.required_cups;
SELECT 'tank_honors', next.rowid, 'needs more cups than the title before'
FROM tank_honors AS last JOIN tank_honors AS next ON next.rowid = last.rowid + 1 WHERE next.required_cups <= last.required_cups;
SELECT 'tank_honor_points', next.rowid, 'needs more cups than the row before'
FROM tank_honor_points AS last JOIN tank_honor_points AS next ON next.rowid = last.rowid + 1 WHERE next.cups <= last.cups;
SELECT 'growth_steps', next.rowid, 'needs more cups than the step before'
FROM growth_steps AS last JOIN growth_steps AS next ON next.rowid = last.rowid + 1 WHERE next.cups <= last.cups;
SELECT 'military_ranks', rowid, 'the ranks have to be counted from 1' FROM military_ranks WHERE rank <> rowid;
SELECT 'tank_honors', rowid, 'the ranks have to be counted from 1' FROM tank_honors WHERE rank <> rowid;
SELECT 'growth_steps', growth_steps.rowid, 'opens mode slot ' || unlock || ', which asks for other cups'
FROM growth_steps LEFT JOIN battle_mode_slots ON battle_mode_slots.id = unlock WHERE unlock <> '' AND unlock_cups IS NOT cups;

-- A player who already has the tank that he is given gets parts instead
SELECT 'growth_steps', growth_steps.rowid, 'gives a tank that a sign-in gives, too'
FROM growth_steps JOIN activity_signs ON pick(basic_rewards, '/0/0') = pick(rewards, '/0/0') WHERE pick(basic_rewards, '/0/0') IN (SELECT id FROM tanks);

-- What players can own comes from somewhere. Chests draw tanks, crew members and decorations of their own accord.
CREATE TEMP TABLE given AS
SELECT replace(group_concat(items), ' ', '') AS items
FROM (SELECT items FROM goods UNION ALL SELECT items FROM fixed_chests UNION ALL SELECT '[[' || item_id || ',1]]' FROM vantaro_chest_banks
      UNION ALL SELECT normal_rewards || premium_rewards FROM battle_pass_rewards UNION ALL SELECT basic_rewards FROM growth_steps
      UNION ALL SELECT rewards FROM activity_signs UNION ALL SELECT rewards FROM activity_tasks);
SELECT 'items', items.rowid, items.name || ' is nowhere to be had' FROM items JOIN given
WHERE (origin IN ('Shop', 'Season', 'Activity') OR sub_family_id = 140 AND origin = 'Chest')
  AND instr(given.items, '[' || items.id || ',') = 0;

-- Whoever pays for a level gets something for it
SELECT 'fleet', fleet.rowid, 'is no better at level ' || level
FROM fleet JOIN levels ON level BETWEEN 2 AND 30
WHERE owned = 1 AND NOT EXISTS (SELECT 1 FROM level_numbers AS now JOIN level_numbers AS before USING (tank, part, property)
                                JOIN tank_properties ON tank_properties.id = property
                                WHERE tank = fleet.id AND now.level = levels.level AND before.level = levels.level - 1 AND hide = 0
                                  AND CASE large_small WHEN 0 THEN now.value > before.value ELSE now.value < before.value END);
SELECT 'roster', roster.rowid, 'gets no better with its levels'
FROM roster JOIN tank_properties ON tank_properties.id = property WHERE CASE large_small WHEN 0 THEN step <= 0 ELSE step >= 0 END;
SELECT 'skill_effects', min(rowid), 'skill ' || skill || ' shows no number that changes with its level'
FROM skill_effects WHERE skill NOT IN (SELECT skill FROM figures GROUP BY skill, effect, figure HAVING count(DISTINCT value) > 1) GROUP BY skill;

-- Numbers that texts tell
SELECT 'fixed_chests', place, 'holds ' || amount || ' of the item ' || item || ', which its text does not say'
FROM (SELECT chest.rowid AS place, en, pick(items, '/' || (level - 1) || '/0') AS item, pick(items, '/' || (level - 1) || '/1') AS amount
      FROM fixed_chests AS chest JOIN levels ON level <= 8 JOIN texts ON key = i18n_chest_detail)
WHERE amount > 1 AND ' ' || en || ' ' NOT LIKE '% ' || amount || ' %';
SELECT 'goods', goods.rowid, 'sells ' || pick(items, '/0/1') || ' under the name ' || en
FROM goods JOIN texts ON key = i18n_name WHERE en GLOB '[0-9]*' AND CAST(replace(en, ',', '') AS INTEGER) <> pick(items, '/0/1');
SELECT 'goods', goods.rowid, 'costs something else than its ribbon says'
FROM goods JOIN (SELECT 'Good_Half' AS ribbon, 2 AS times UNION SELECT 'Good_Third', 1.5 UNION SELECT 'Good_Sixth', 1.2) ON ribbon = discount_icon
WHERE pick(original_price_show, '/0/1') IS NOT times * pick(pay_items, '/0/1');
SELECT 'vantaro_chest_banks', bank.rowid, 'comes at the latest with chest ' || hit_count || ', which the text does not say'
FROM vantaro_chest_banks AS bank JOIN texts ON key = 'Chest_WishText' WHERE hit_count > 0 AND en NOT LIKE '%the ' || hit_count || 'th %';

-- Shop, pop-ups, options
SELECT 'random_chests', rowid, 'draws ' || special_count || ' times, which its text does not say'
FROM random_chests WHERE i18n_chest_detail <> 'Chest_Odds_' || special_count;
SELECT 'popup_properties', rowid, 'activity ' || condition1 || ' is not in activities'
FROM popup_properties WHERE type = 3 AND condition1 NOT IN (SELECT CAST(id AS TEXT) FROM activities);
SELECT 'popup_properties', popup_properties.rowid, 'good ' || pick(condition2, '/' || (level - 1) || '/0') || ' is not in goods'
FROM popup_properties JOIN levels ON level <= 8 WHERE pick(condition2, '/' || (level - 1) || '/0') NOT IN (SELECT id FROM goods);
SELECT 'ranking_rewards', rowid, 'item ' || CAST(mail_enclosures AS INTEGER) || ' is not in items'
FROM ranking_rewards WHERE CAST(mail_enclosures AS INTEGER) NOT IN (SELECT id FROM items);
SELECT 'common_options', rowid, value || ' is no chest' FROM common_options
WHERE keyname = 'star_token_chest_id' AND value NOT IN (SELECT id FROM random_chests);
SELECT 'common_options', rowid, value || ' is not in goods' FROM common_options
WHERE keyname = 'season_battlepass_goodId' AND value NOT IN (SELECT id FROM goods);
SELECT 'common_options', common_options.rowid, 'the text MatchingTips_' || level || ' is missing'
FROM common_options JOIN levels ON level <= value WHERE keyname = 'matching_tips_cnt' AND 'MatchingTips_' || level NOT IN (SELECT key FROM texts);

-- Faults that would keep a whole screen from opening
SELECT 'common_string_options', rowid, 'is no JSON' FROM common_string_options
WHERE (substr(value, 1, 1) IN ('[', '{') OR keyname = 'model_switch') AND pick(value, '') IS NULL;
SELECT 'common_string_options', common_string_options.rowid, 'switch ' || level || ' needs a name and On, Off or Lock'
FROM common_string_options JOIN levels ON pick(value, '/' || (level - 1)) IS NOT NULL
WHERE keyname = 'model_switch' AND ifnull(pick(value, '/' || (level - 1) || '/1'), '') NOT IN ('On', 'Off', 'Lock');
SELECT 'tasks', rowid, 'target_type ' || target_type || ' is unknown'
FROM tasks WHERE target_type NOT IN ('None', 'Once', 'Accumulate', 'OnceMore');
-- A training camp ends at the hour at which the player registered, so it reaches into one more date
SELECT 'events', events.rowid, 'the training camp has no task for day ' || level
FROM events JOIN levels ON level <= days + 1
WHERE kind = 7 AND days > 0 AND level NOT IN (SELECT day FROM event_tasks WHERE event = events.id);

SELECT 'activity_tasks', rowid, 'target_type ' || target_type || ' is unknown'
FROM activity_tasks WHERE target_type NOT IN ('None', 'Once', 'Accumulate', 'OnceMore');
SELECT 'goods', rowid, 'has nothing inside' FROM goods WHERE pick(items, '/0') IS NULL;
SELECT 'fixed_chests', rowid, 'has nothing inside' FROM fixed_chests WHERE pick(items, '/0') IS NULL;
SELECT 'item_upgrade_costs', rowid, 'needs as many materials and prices as there are levels from 2 on'
FROM item_upgrade_costs
WHERE pick(upgrade_item_count, '/' || (item_max_level - 2)) IS NULL OR pick(upgrade_item_count, '/' || (item_max_level - 1)) IS NOT NULL
   OR pick(upgrade_cost, '/' || (item_max_level - 2)) IS NULL OR pick(upgrade_cost, '/' || (item_max_level - 1)) IS NOT NULL;

-- The number of a season follows from its date, and a client keeps a last season only when its id is beside the present one's.
SELECT 'seasons', next.rowid, 'does not follow the season before it as the second follows the first'
FROM seasons AS next JOIN seasons AS last ON last.rowid = next.rowid - 1
WHERE next.id <> last.id + 1
   OR next.begin_at - last.begin_at <> (SELECT max(begin_at) - min(begin_at) FROM seasons WHERE rowid <= 2);

-- Balance: how long a tank needs for another of its level when half its hits meet the front and half the side, and a hit
-- that doesn't go through does a quarter of the damage. On average over all opponents that is between 25 seconds and a
-- minute and a quarter; misses and cover make a minute or two of it. Rockets miss most, so they may be the quickest.
CREATE TEMP TABLE duellists AS
SELECT tank, level, max(CASE WHEN part = 30 AND property = 3 THEN value END) AS health,
       max(CASE WHEN part = 31 AND property = 10 THEN value END) AS front, max(CASE WHEN part = 31 AND property = 12 THEN value END) AS side,
       max(CASE WHEN part = 34 AND property = 53 THEN value END) AS pierce, max(CASE WHEN part = 34 AND property = 54 THEN value END) AS damage,
       max(CASE WHEN part = 34 AND property = 23 THEN value END) AS magazine, max(CASE WHEN part = 34 AND property = 24 THEN value END) AS reload,
       max(CASE WHEN part = 34 AND property = 25 THEN value END) AS interval, max(CASE WHEN part = 34 AND property = 48 THEN value END) AS loading
FROM level_numbers WHERE level IN (1, 15, 30) AND tank IN (SELECT id FROM fleet WHERE owned = 1) GROUP BY tank, level;

SELECT 'fleet', fleet.rowid, 'needs ' || CAST(seconds AS INTEGER) || ' s for an opponent at level ' || level
FROM (SELECT gun.tank, gun.level,
             avg(goal.health / (gun.damage * ((gun.pierce >= goal.front) * 0.375 + (gun.pierce >= goal.side) * 0.375 + 0.25)) *
                 CASE gun.loading WHEN 2 THEN gun.reload ELSE (gun.reload + (gun.magazine - 1) * gun.interval) / gun.magazine END) AS seconds
      FROM duellists AS gun JOIN duellists AS goal ON goal.level = gun.level GROUP BY gun.tank, gun.level)
JOIN fleet ON fleet.id = tank WHERE seconds NOT BETWEEN 25 AND 75;

-- Pop-ups: a player who signs in has to close one after the other
SELECT 'popups', late.rowid, 'begins while three others show up at the same login'
FROM popups AS late
WHERE (SELECT count(*) FROM popups WHERE begin_at <= late.begin_at AND end_at >= late.begin_at) > 3;
