INSERT INTO items (id, sub_family_id, "order", name, i18n_name, icon, item_quality_id, origin)
SELECT id, id / 1000, quality, keyname, 'Crew_' || keyname, 'C_' || id, quality, origin FROM roster;

INSERT INTO crews
SELECT id, nation, 'open', '52' || id, keyname, 'Crew_' || keyname || '_Text', 'Crew_' || keyname || '_Text',
       '[2,' || id || '01]'
FROM roster;

-- The skill reaches its level n at level 2n of its owner.
INSERT INTO texts (key, en, zh)
SELECT 'Crew_Upgrade_' || id || '_' || levels.level, '{' || ifnull(figure_texts.en, '') || '}', '{' || ifnull(figure_texts.zh, '') || '}'
FROM roster JOIN levels ON levels.level <= 10
LEFT JOIN figure_texts ON skill = id || '01' AND figure_texts.level = max(1, levels.level / 2);

INSERT INTO sub_crews
SELECT id, levels.level, 'C_' || id, 'Crew_' || keyname, 'Crew_' || keyname || '_Text', 'Crew_Upgrade_' || id || '_' || level,
       '[[' || part || ',' || property || ',0,' || round(first + step * (level - 1), 4) || '],[30,200,0,' ||
           round(0.002 * (quality + level), 4) || ']]',
       CASE WHEN level < 2 THEN '[]' ELSE '[' || (level / 2) || ',' || id || '01]' END
FROM roster JOIN levels ON level <= 10
ORDER BY id, level;
