INSERT INTO items (id, sub_family_id, "order", name, i18n_name, icon, item_quality_id, origin)
SELECT id, id / 1000, quality, keyname, 'Crew_' || keyname, 'C_' || id, quality, origin FROM roster;

INSERT INTO crews
SELECT id, nation, 'open', '52' || id, keyname, 'Tank_' || part || '_Property_' || property, 'Crew_' || keyname || '_Text',
       '[2,' || id || '01]'
FROM roster;

-- The skill reaches its level n at level 2n of its owner. Before that its figures tell what the next level adds.
CREATE TEMP TABLE crew_figures AS
SELECT id AS crew, levels.level, now.effect, now.figure,
       now.value || CASE WHEN next.value <> now.value
                         THEN printf('<color=#86b974> %+g', round(CAST(next.value AS REAL) - CAST(now.value AS REAL), 1)) ||
                              ltrim(next.value, '0123456789.') || '</color>'
                         ELSE '' END AS value
FROM roster JOIN levels ON levels.level <= 10
JOIN figures AS now ON now.skill = id || '01' AND now.level = max(1, levels.level / 2)
LEFT JOIN figures AS next ON next.skill = now.skill AND next.effect = now.effect AND next.figure = now.figure AND
                             next.level = min(5, (levels.level + 1) / 2);

INSERT INTO texts (key, en, zh)
SELECT 'Crew_Upgrade_' || id || '_' || levels.level,
       ifnull('{"' || id || '01": {' || group_concat('"' || en || '": "' || value || '"') || '}}', '{}'),
       ifnull('{"' || id || '01": {' || group_concat('"' || zh || '": "' || value || '"') || '}}', '{}')
FROM roster JOIN levels ON levels.level <= 10
LEFT JOIN (SELECT crew, level, value, en, zh FROM crew_figures JOIN texts ON key = figure ORDER BY effect) AS shown
       ON shown.crew = id AND shown.level = levels.level
GROUP BY id, levels.level;

INSERT INTO sub_crews
SELECT id, levels.level, 'C_' || id, 'Crew_' || keyname, 'Crew_' || keyname || '_Text', 'Crew_Upgrade_' || id || '_' || level,
       '[[' || part || ',' || property || ',0,' || round(first + step * (level - 1), 4) || '],[30,200,0,' ||
           round(0.002 * (quality + level), 4) || ']]',
       CASE WHEN level < 2 THEN '[]' ELSE '[' || (level / 2) || ',' || id || '01]' END
FROM roster JOIN levels ON level <= 10
ORDER BY id, level;
