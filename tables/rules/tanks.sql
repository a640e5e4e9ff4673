-- What a tank needs beside its row in fleet.txt.
SELECT 'fleet', rowid, keyname || ' has no numbers in balance.txt' FROM fleet
WHERE owned = 1 AND keyname NOT IN (SELECT tank FROM balance);

SELECT 'fleet', rowid, keyname || ' is like ' || fleet.like || ', which has no numbers in balance.txt' FROM fleet
WHERE owned = 0 AND fleet.like NOT IN (SELECT tank FROM balance);

SELECT 'balance', min(rowid), 'fleet.txt has no such tank that players can own' FROM balance
WHERE tank NOT IN (SELECT keyname FROM fleet WHERE owned = 1) GROUP BY tank;

SELECT 'fleet', fleet.rowid, keyname || ' needs the text Tank_' || keyname || ending
FROM fleet JOIN (SELECT '' AS ending UNION SELECT '_Text') WHERE 'Tank_' || keyname || ending NOT IN (SELECT key FROM texts);

-- The numbers of every level of every tank. A tank of the computer borrows another one's.
CREATE TEMP TABLE level_numbers AS
SELECT tank.id AS tank, level, part, property,
       number * (1 + growth * (level - 1)) *
       CASE WHEN owned = 1 THEN 1
            WHEN property = 3 THEN health
            WHEN property IN (54, 55) THEN damage
            WHEN property IN (4, 46) THEN speed
            ELSE 1 END AS value
FROM fleet AS tank
JOIN balance ON balance.tank = CASE WHEN owned = 1 THEN tank.keyname ELSE tank.like END
JOIN levels ON level <= 30
WHERE property <> 1
ORDER BY tank.id, level, part, property;
-- The garage shows these numbers as they are, so they are rounded to three digits.
UPDATE level_numbers
SET value = round(value, CASE WHEN abs(value) < 1 THEN 3 WHEN abs(value) < 10 THEN 2 WHEN abs(value) < 100 THEN 1 ELSE 0 END);
INSERT INTO level_numbers SELECT id, level, 30, 1, level FROM fleet JOIN levels ON level <= 30;
UPDATE level_numbers
SET value = ifnull((SELECT round(own.value * (1 + growth * (level - 1)), 4) FROM fleet_numbers AS own
                    WHERE own.tank = level_numbers.tank AND own.part = level_numbers.part AND own.property = level_numbers.property),
                   value)
WHERE tank IN (SELECT tank FROM fleet_numbers);
CREATE INDEX temp.level_numbers_index ON level_numbers (tank, level, part);

INSERT INTO items (id, sub_family_id, "order", name, i18n_name, i18n_detail, icon, item_quality_id, origin)
SELECT id, kind, "order", keyname, 'Tank_' || keyname, 'Tank_' || keyname || '_Text', keyname, quality, origin FROM fleet;

INSERT INTO tanks
SELECT id, nation, 'open', CASE WHEN owned = 1 THEN '50' || id ELSE 3 END, keyname,
       CASE WHEN owned = 1 THEN 'yes' ELSE 'no' END, CASE WHEN owned = 1 THEN 'yes' ELSE 'no' END,
       'Tank_' || keyname || '_Text', 'Tank_' || keyname || '_Text', paint, 0, crews
FROM fleet ORDER BY "order";

-- Parts 31 to 35 are components. Hull and turret hold the modules 40 and 41, 42, 43 and 46. Players' tanks get another
-- gun at the levels 11 and 21: Gun, Gun2, Gun3. Their pictures are called Mallet, Mallet2, Mallet3.
INSERT INTO tank_components (id, type, name, icon, keyname, i18n_name, i18n_desc, extend, module_properties, properties)
SELECT kind.id || level || tank.id, kind.id, tank.keyname || ' ' || kind.name, kind.keyname,
       kind.keyname || CASE WHEN kind.id = 34 AND owned = 1 AND level > 10 THEN (level + 9) / 10 ELSE '' END,
       kind.i18n_name, kind.i18n_name || '_Text',
       CASE WHEN kind.id <> 34 THEN ''
            ELSE (SELECT CASE value WHEN 2 THEN 'Missile' WHEN 3 THEN 'Rocket' WHEN 4 THEN 'MachineGunRound' WHEN 12 THEN 'MachineGunRound'
                               ELSE CASE (SELECT value FROM level_numbers AS shell WHERE shell.tank = tank.id AND shell.level = levels.level
                                          AND part = 34 AND property = 51) WHEN 3 THEN 'Mortar' ELSE 'Shell' END END
                  FROM level_numbers AS n WHERE n.tank = tank.id AND n.level = levels.level AND part = 34 AND property = 50) END,
       ifnull((SELECT '[' || group_concat('[' || part || ',' || property || ',' || CAST(value AS INTEGER) || ']') || ']'
               FROM level_numbers AS n WHERE n.tank = tank.id AND n.level = levels.level
               AND (kind.id = 31 AND part IN (40, 41) OR kind.id = 33 AND part IN (42, 43, 46))), '[]'),
       (SELECT '[' || group_concat('[' || property || ',' || value || ']') || ']'
        FROM level_numbers AS n WHERE n.tank = tank.id AND n.level = levels.level AND part = kind.id)
FROM fleet AS tank JOIN levels ON level <= 30 JOIN item_sub_families AS kind ON kind.id BETWEEN 31 AND 35;

INSERT INTO texts (key, en, zh)
SELECT 'Tank_Upgrade_' || fleet.id || '_' || levels.level, ifnull(en, '{}'), ifnull(zh, '{}')
FROM fleet JOIN levels ON levels.level <= 30 LEFT JOIN upgrade_texts ON owner = fleet.id AND upgrade_texts.level = levels.level
WHERE owned = 1;

INSERT INTO sub_tanks
SELECT tank.id, level, tank.keyname || CASE WHEN owned = 1 AND level > 10 THEN (level + 9) / 10 ELSE '' END,
       'Tank_' || tank.keyname, 'Tank_' || tank.keyname || '_Text',
       CASE WHEN owned = 1 THEN 'Tank_Upgrade_' || tank.id || '_' || level ELSE 'Upgrade_None' END,
       '[31' || level || tank.id || ',32' || level || tank.id || ',33' || level || tank.id ||
           ',34' || level || tank.id || ',35' || level || tank.id || ']',
       grades,
       (SELECT '[' || group_concat('[' || property || ',' || value || ']') || ']'
        FROM level_numbers AS n WHERE n.tank = tank.id AND n.level = levels.level AND part = 30),
       '[' || ifnull((SELECT group_concat(place || ',' || skill.id) FROM skill_designs AS skill
                      WHERE owner = tank.id AND at_level = levels.level), '') || ']'
FROM fleet AS tank JOIN levels ON level <= 30 ORDER BY tank.id, level;

INSERT INTO tank_components (id, type, name, icon, keyname, i18n_name, i18n_desc, extend, properties)
SELECT each.id, 34, keyname, 'Gun', keyname, 'Weapon_' || keyname, 'Kind_Gun_Text', projectile,
       '[[50,' || weapon || '],[51,' || shell || '],[100,' || main_gun || '],[54,' || each.damage || '],[53,' || each.pierce ||
           '],[55,' || each.parts || '],[52,' || speed || '],[80,' || radius || '],[23,' || magazine || '],[25,' || interval ||
           '],[24,' || max(reload, 1) || '],[89,' || turns || '],[90,' || flight || '],[92,' || angle || '],[113,' || reach ||
           '],[98,' || hides || '],[99,' || stuns || '],[93,40],[94,1.2],[91,20],[5,40],[18,0.05],[19,0.01],[20,0.5],[26,1],' ||
           '[27,0.4],[30,-10],[31,70],[32,-5],[33,70],[34,15],[35,20],[37,10],[41,200],[42,0],[48,1],[49,1],[95,' || (reload > 0) || ']]'
FROM weapon_levels AS each JOIN skill_weapons AS design ON design.id = first;

-- The names of a part's numbers in the garage. Hull and turret have some numbers in common, maybe under other names.
INSERT INTO texts (key, en, zh)
SELECT DISTINCT 'Tank_' || part || '_Property_' || property, ifnull(own.en, plain.en), ifnull(own.zh, plain.zh)
FROM balance JOIN texts AS plain ON plain.key = 'Property_' || property
LEFT JOIN texts AS own ON own.key = 'Property_' || part || '_' || property;

INSERT INTO tank_packages
SELECT id, (SELECT numbers FROM packages WHERE name = 'attack'), (SELECT numbers FROM packages WHERE name = 'defense'),
       (SELECT numbers FROM packages WHERE name = 'maneuver')
FROM item_sub_families WHERE family_id = 2;
