-- The seasons up to 2050. They take turns as the server lets them, back and forth: 1, 2, 3, 2, 1.
CREATE TEMP TABLE season_turns AS
WITH RECURSIVE
    shelf AS (SELECT theme, (SELECT count(*) FROM seasons AS earlier WHERE earlier.begin_at < seasons.begin_at) AS place,
                     (SELECT count(*) FROM seasons) AS number FROM seasons),
    first AS (SELECT min(begin_at) AS start, min(end_at) - min(begin_at) AS length FROM seasons),
    turns (turn, start) AS (SELECT 0, start FROM first UNION ALL
                            SELECT turn + 1, turns.start + length FROM turns JOIN first WHERE turns.start < 2524608000000)
SELECT start, theme
FROM turns JOIN shelf ON place = min(turn % (2 * number - 2), 2 * number - 2 - turn % (2 * number - 2));

INSERT INTO popups
SELECT start + first * 86400000, start + (first + days) * 86400000 - 1,
       CASE property WHEN 0 THEN (SELECT id FROM popup_properties WHERE type = 1 AND i18n_title = theme) ELSE property END, 1, priority
FROM season_turns JOIN popup_days ORDER BY start, first, priority;
