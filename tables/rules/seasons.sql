-- A level of the pass asks for 100 experience, from level 21 on for 200. All tasks of a season come to some 6000: who
-- does them has the last level in the last week, and who plays little still gets to the big reward of level 30.
INSERT INTO battle_pass_levels
SELECT level, 100 * (level - 1) + 100 * max(0, level - 20),
       CASE WHEN level = 1 THEN '[[1,300]]' ELSE '[[1,' || CASE WHEN level <= 20 THEN 60 ELSE 120 END || ']]' END
FROM levels WHERE level <= 40;

INSERT INTO battle_pass_rewards
SELECT season, level, normal, replace(premium, '"main"', item)
FROM season_mains JOIN pass ORDER BY season, level;

INSERT INTO season_task_rewards
SELECT id, level, 3, number, 4 * number,
       '[[8,' || CASE number WHEN 1 THEN 30 WHEN 2 THEN 50 ELSE 80 END || ']]'
FROM seasons JOIN levels ON level <= 8 JOIN (SELECT level AS number FROM levels WHERE level <= 3) ORDER BY id, level, number;
INSERT INTO season_task_rewards
SELECT id, 0, 1, level, 2 * level,
       '[[8,' || (50 * (level + 1)) || ']]'
FROM seasons JOIN levels ON level <= 4 ORDER BY id, level;

-- The id 20315 is task 15 in week 3 of season 2.
CREATE TEMP TABLE season_tasks AS
SELECT seasons.id * 10000 + level * 100 + task.id AS id, seasons.id AS season, level AS week,
       CAST(round(target * (1 + growth * (level - 1))) AS INTEGER) AS goal, task.id AS task
FROM seasons JOIN levels ON level <= 8 JOIN season_goals AS task ON kind <> 'season'
UNION ALL
SELECT seasons.id * 10000 + task.id, seasons.id, 0, target, task.id
FROM seasons JOIN season_goals AS task ON kind = 'season';

INSERT INTO tasks
SELECT each.id, season, week, day, text, text, text, goal, CASE WHEN kind = 'season' THEN 1 ELSE 3 END, 0, '',
       trigger, key1, key2, key3, 0, 'Accumulate', goal, task.id
FROM season_tasks AS each JOIN season_goals AS task ON task.id = each.task ORDER BY each.id;

INSERT INTO task_rewards
SELECT each.id, 0, 1000, '[[8,' || passexp || ']]'
FROM season_tasks AS each JOIN season_goals AS task ON task.id = each.task ORDER BY each.id;
