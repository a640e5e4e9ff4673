-- What a crew member needs beside the row in roster.txt.
SELECT 'roster', rowid, keyname || ' has no skill ' || id || '01 in skill_designs.txt' FROM roster
WHERE id * 100 + 1 NOT IN (SELECT id FROM skill_designs);

SELECT 'roster', roster.rowid, keyname || ' needs the text Crew_' || keyname || ending
FROM roster JOIN (SELECT '' AS ending UNION SELECT '_Text') WHERE 'Crew_' || keyname || ending NOT IN (SELECT key FROM texts);

INSERT INTO items (id, sub_family_id, "order", name, i18n_name, i18n_detail, icon, item_quality_id, origin)
SELECT id, id / 1000, quality, keyname, 'Crew_' || keyname, 'Crew_' || keyname || '_Text', 'C_' || id, quality, origin
FROM roster;

INSERT INTO crews
SELECT id, nation, 'open', '52' || id, keyname, 'Tank_' || part || '_Property_' || property, 'Crew_' || keyname || '_Text',
       '[2,' || id || '01]'
FROM roster;

INSERT INTO texts (key, en, zh)
SELECT 'Crew_Upgrade_' || id || '_' || levels.level, ifnull(en, '{}'), ifnull(zh, '{}')
FROM roster JOIN levels ON levels.level <= 10 LEFT JOIN upgrade_texts ON owner = id AND upgrade_texts.level = levels.level;

INSERT INTO sub_crews
SELECT id, levels.level, 'C_' || id, 'Crew_' || keyname, 'Crew_' || keyname || '_Text', 'Crew_Upgrade_' || id || '_' || level,
       '[[' || part || ',' || property || ',0,' || round(first + step * (level - 1), 4) || '],[30,200,0,' ||
           round(0.002 * (quality + level), 4) || ']]',
       CASE WHEN level < 2 THEN '[]' ELSE '[' || (level / 2) || ',' || id || '01]' END
FROM roster JOIN levels ON level <= 10
ORDER BY id, level;
