-- One material for every tank, skill and crew member: what their upgrades use up.
INSERT INTO items (id, sub_family_id, "order", name, i18n_name, i18n_detail, icon, item_quality_id, origin)
SELECT '50' || id, 50, "order", keyname || ' part', 'Tank_' || keyname, 'Material_Tank_Text', keyname, quality, 'Chest'
FROM fleet WHERE owned = 1;

INSERT INTO items (id, sub_family_id, name, i18n_name, icon, item_quality_id, effect, origin)
SELECT '51' || skill.id, 51, icon || ' plan', 'Skill_' || skill.id, icon, quality,
       '[' || CASE WHEN owner < 10000 THEN 1 ELSE 2 END || ',' || owner || ',' || skill.id || ']', 'Chest'
FROM skill_designs AS skill WHERE owner NOT IN (SELECT id FROM fleet WHERE owned = 0);

INSERT INTO items (id, sub_family_id, name, i18n_name, i18n_detail, icon, item_quality_id, origin)
SELECT '52' || id, 52, keyname || ' file', 'Crew_' || keyname, 'Material_Crew_Text', 'C_' || id, quality, 'Chest'
FROM roster;

INSERT INTO item_upgrade_costs
SELECT family, quality, levels,
       '[' || group_concat(CAST(round(materials * steps.material) AS INTEGER)) || ']',
       '[' || group_concat('[3,' || CAST(round(gold * steps.price / 10) * 10 AS INTEGER) || ']') || ']'
FROM upgrades JOIN (
    WITH RECURSIVE steps (family, quality, level, material, price) AS (
        SELECT family, quality, 2, 1.0, 1.0 FROM upgrades
        UNION ALL
        SELECT steps.family, steps.quality, level + 1, material * material_growth, price * gold_growth
        FROM steps JOIN upgrades USING (family, quality) WHERE level < levels)
    SELECT * FROM steps ORDER BY level) AS steps USING (family, quality)
GROUP BY family, quality;
