-- The seasons up to 2050. After the last season of the table, the windows of its seasons take turns.
CREATE TEMP TABLE season_turns AS
WITH RECURSIVE
    first AS (SELECT min(begin_at) AS start, min(end_at) - min(begin_at) AS length, min(id) AS id, count(*) AS number FROM seasons),
    turns (turn, start) AS (SELECT 0, start FROM first UNION ALL
                            SELECT turn + 1, turns.start + length FROM turns JOIN first WHERE turns.start < 2524608000000)
SELECT turns.start, theme
FROM turns JOIN first JOIN seasons ON seasons.id = first.id + turn % number;

INSERT INTO popups
SELECT start + first * 86400000, start + (first + days) * 86400000 - 1,
       CASE property WHEN 0 THEN (SELECT id FROM popup_properties WHERE type = 1 AND i18n_title = theme) ELSE property END, 1, priority
FROM season_turns JOIN popup_days ORDER BY start, first, priority;
