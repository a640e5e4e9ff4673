-- A tank's skill has thirty levels, a crew member's five.
INSERT INTO skills
SELECT id, level, icon, icon, 'Skill_' || icon, 'Skill_' || id, quality, type, release, place, place, uses, cooldown, anger, 0,
       '[' || (SELECT group_concat(effect.id || substr('0' || level, -2)) FROM skill_effects AS effect
               WHERE effect.skill = skill.id) || ']|' || power,
       -- The description names the numbers that grow, shares as percent.
       '[' || ifnull((SELECT group_concat(CASE WHEN abs(first) < 1 THEN printf('%g%%', round(100 * abs(first + step * (level - 1)), 1))
                                               ELSE printf('%g', round(first + step * (level - 1), 1)) END)
                      FROM skill_effects AS effect WHERE effect.skill = skill.id AND first <> 0), '') || ']'
FROM skill_designs AS skill JOIN levels ON level <= CASE WHEN owner < 10000 THEN 30 ELSE 5 END
ORDER BY id, level;

INSERT INTO effects
SELECT effect.id || substr('0' || level, -2), chance, moment, effect, conditions,
       replace(parameters, '@', round(first + step * (level - 1), 4))
FROM skill_effects AS effect JOIN skills ON skills.id = effect.skill
ORDER BY effect.id, level;
