-- The three strengths of every skill weapon.
CREATE TEMP TABLE weapon_levels AS
SELECT id + step AS id, id AS first, step, round(damage * (1 + 0.3 * step)) AS damage, round(pierce * (1 + 0.3 * step)) AS pierce,
       round(parts * (1 + 0.3 * step)) AS parts
FROM skill_weapons JOIN (SELECT level - 1 AS step FROM levels WHERE level <= 3);

-- Every skill at every level: thirty for a tank's, five for a crew member's.
CREATE TEMP TABLE skill_levels AS
SELECT skill.id AS skill, level FROM skill_designs AS skill JOIN levels ON level <= CASE WHEN owner < 10000 THEN 30 ELSE 5 END;

-- What an effect does at a level. A weapon's id stands behind a # in the parameters.
CREATE TEMP TABLE effect_levels AS
SELECT effect.id || substr('0' || level, -2) AS id, effect.id AS effect, effect.skill, level, figure, first + step * (level - 1) AS number,
       CASE WHEN instr(parameters, '#') > 0 THEN CAST(substr(parameters, instr(parameters, '#') + 1) AS INTEGER) END AS weapon
FROM skill_effects AS effect JOIN skill_levels ON skill_levels.skill = effect.skill;

-- The numbers that players read: shares as percent, and the damage of weapons.
CREATE TEMP TABLE figures AS
SELECT skill, level, effect, figure,
       CASE WHEN abs(number) < 1 THEN printf('%g%%', round(100 * abs(number), 1)) ELSE printf('%g', round(number, 1)) END AS value
FROM effect_levels WHERE figure <> ''
UNION ALL
SELECT skill, level, effect, 'Figure_Damage', printf('%g', damage)
FROM effect_levels JOIN weapon_levels ON first = weapon AND weapon_levels.step = (level - 1) / 10 WHERE damage > 0;
CREATE INDEX temp.figures_index ON figures (skill, level);

-- The same as a text for each language: {"250202": {"Seconds": "5.1"}}. The garage reads it.
CREATE TEMP TABLE figure_texts AS
SELECT skill, level, '"' || skill || '": {' || group_concat('"' || en || '": "' || value || '"') || '}' AS en,
       '"' || skill || '": {' || group_concat('"' || zh || '": "' || value || '"') || '}' AS zh
FROM (SELECT * FROM figures ORDER BY effect) JOIN texts ON key = figure GROUP BY skill, level;
CREATE INDEX temp.figure_texts_index ON figure_texts (skill, level);
