SELECT 'fleet', later.rowid, later.keyname || ' has the order of ' || fleet.keyname
FROM fleet JOIN fleet AS later USING ("order") WHERE later.rowid > fleet.rowid;

-- The tank's first paint that robots may use.
INSERT INTO robot_tanks (robot_id, tank_id, level, decoration_id)
SELECT tank.id, tank.id, level,
       CASE WHEN level < 5 THEN 0
            ELSE ifnull((SELECT min(id) FROM items WHERE sub_family_id = 60 AND id % 10000 = tank.id AND extra LIKE '%,1'), 0) END
FROM fleet AS tank JOIN levels ON level <= 30 ORDER BY tank.id, level;

INSERT INTO battle_robots
SELECT mode_id * 10000 + room_level * 100 + place,
       (SELECT i18n_name FROM robot_names
        WHERE rowid = 1 + (mode_id * 13 + room_level * 8 + place) % (SELECT count(*) FROM robot_names)),
       tank, mode_id, room_level, min_tank_cups + place * (min(max_tank_cups, min_tank_cups + 1000) - min_tank_cups) / 10
FROM mode_rooms
JOIN (SELECT id AS tank, "order" AS place FROM fleet WHERE owned = 1)
WHERE mode_id <> 5
ORDER BY mode_id, room_level, place;
