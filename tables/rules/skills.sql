-- What a skill needs beside its row in skill_designs.txt.
SELECT 'skill_designs', rowid, 'skill ' || id || ' has no effects in skill_effects.txt' FROM skill_designs
WHERE id NOT IN (SELECT skill FROM skill_effects);

SELECT 'skill_designs', skill.rowid, 'skill ' || id || ' needs the text ' || beginning || id
FROM skill_designs AS skill JOIN (SELECT 'Skill_' AS beginning UNION SELECT 'Skill_Des_')
WHERE beginning || id NOT IN (SELECT key FROM texts);

INSERT INTO skills
SELECT id, level, icon, icon, 'Skill_' || icon, 'Skill_' || id, quality, type, release, place, place, uses, cooldown, anger, 0,
       '[' || (SELECT group_concat(effect.id) FROM effect_levels AS effect WHERE effect.skill = skill.id AND effect.level = each.level) ||
           ']|' || power,
       '[' || ifnull((SELECT group_concat(value) FROM (SELECT value FROM figures WHERE figures.skill = skill.id AND figures.level = each.level
                                                       ORDER BY effect)), '') || ']'
FROM skill_designs AS skill JOIN skill_levels AS each ON each.skill = skill.id
ORDER BY id, level;

INSERT INTO effects
SELECT each.id, chance, moment, design.effect, conditions,
       replace(replace(parameters, '@', printf('%g', round(number, 4))), '#' || ifnull(weapon, ''), ifnull(weapon, 0) + (level - 1) / 10)
FROM effect_levels AS each JOIN skill_effects AS design ON design.id = each.effect
ORDER BY each.effect, level;
