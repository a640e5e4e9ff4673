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
SELECT effect.id || substr('0' || level, -2) AS id, effect.id AS effect, effect.skill, level, figure, first + step * (level - 1) AS number, abs(first) < 1 AS is_share,
       CASE WHEN instr(parameters, '#') > 0 THEN CAST(substr(parameters, instr(parameters, '#') + 1) AS INTEGER) END AS weapon
FROM skill_effects AS effect JOIN skill_levels ON skill_levels.skill = effect.skill;

-- The numbers that players read: shares as percent, and the damage of weapons.
CREATE TEMP TABLE figures AS
SELECT skill, level, effect, figure,
       CASE WHEN is_share THEN printf('%g%%', round(100 * abs(number), 1)) ELSE printf('%g', round(number, 1)) END AS value
FROM effect_levels WHERE figure <> ''
UNION ALL
SELECT skill, level, effect, 'Figure_Damage', printf('%g', damage)
FROM effect_levels JOIN weapon_levels ON first = weapon AND weapon_levels.step = (level - 1) / 10 WHERE damage > 0;
CREATE INDEX temp.figures_index ON figures (skill, level);

-- The level that a skill has at each level of its owner, and at the next one. A tank's skill rises with the tank, a
-- crew member's with every second level of his. Until a skill is unlocked, it has the level at which it will begin.
CREATE TEMP TABLE skill_growth AS
SELECT id AS skill, owner, levels.level, max(levels.level, at_level) AS now, min(30, max(levels.level + 1, at_level)) AS next
FROM skill_designs JOIN levels ON levels.level <= 30 WHERE owner < 10000
UNION ALL
SELECT id, owner, levels.level, max(1, levels.level / 2), min(5, max(1, (levels.level + 1) / 2))
FROM skill_designs JOIN levels ON levels.level <= 10 WHERE owner >= 10000;

-- The figures of an owner's skills with what the next level adds, a text for each language:
-- {"250202": {"Seconds": "5.1<color=#86b974> +0.1</color>"}}
CREATE TEMP TABLE upgrade_texts AS
SELECT owner, level, '{' || group_concat(en) || '}' AS en, '{' || group_concat(zh) || '}' AS zh
FROM (SELECT owner, level, '"' || skill || '": {' || group_concat('"' || en || '": "' || value || '"') || '}' AS en,
             '"' || skill || '": {' || group_concat('"' || zh || '": "' || value || '"') || '}' AS zh
      FROM (SELECT owner, growth.level, growth.skill, now.figure,
                   now.value || CASE WHEN later.value = now.value THEN ''
                                     ELSE printf('<color=#86b974> %+g', round(CAST(later.value AS REAL) - CAST(now.value AS REAL), 1)) ||
                                          ltrim(later.value, '0123456789.') || '</color>' END AS value
            FROM skill_growth AS growth
            JOIN figures AS now ON now.skill = growth.skill AND now.level = growth.now
            JOIN figures AS later ON later.skill = growth.skill AND later.level = growth.next AND later.effect = now.effect AND
                                     later.figure = now.figure
            ORDER BY owner, growth.level, growth.skill, now.effect)
      JOIN texts ON key = figure
      GROUP BY owner, level, skill)
GROUP BY owner, level;
CREATE INDEX temp.upgrade_texts_index ON upgrade_texts (owner, level);
