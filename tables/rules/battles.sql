INSERT INTO combat_zones
SELECT battles.id, number, x, center_y, z
FROM battles JOIN places ON scene = scene_id AND kind = 'zone' JOIN battle_scenes ON battle_scenes.id = scene_id
ORDER BY battles.id, number;

INSERT INTO ai_search_locations
SELECT battles.id, number, x, center_y, z
FROM battles JOIN places ON scene = scene_id AND kind = 'search' JOIN battle_scenes ON battle_scenes.id = scene_id
ORDER BY battles.id, number;

INSERT INTO respawn_locations
SELECT battle * 1000 + side * 100 + type, battle, side, type,
       '[' || group_concat('[' || (x + dx) || ',' || center_y || ',' || (z + dz) || ',' || angle || ']') || ']'
FROM starts JOIN formations ON formations.name = formation JOIN battles ON battles.id = battle
JOIN battle_scenes ON battle_scenes.id = scene_id
GROUP BY battle, side, type;
