-- The id 342 is the week's (3) board of tanks (4) in the army group (2). Army groups are ranked only among all of them,
-- and the pass only for the season.
INSERT INTO rankings
SELECT period * 100 + category_id * 10 + who, category_id, name, category_id * 10 + who, period = 1 OR category_id <> 2, category_id, who, period, 0, 100, 0
FROM (SELECT level AS period FROM levels WHERE level <= 3)
JOIN rank_categories JOIN (SELECT level - 1 AS who FROM levels WHERE level <= 3) ON who = 0 OR category_id <> 3
ORDER BY period, category_id, who;
