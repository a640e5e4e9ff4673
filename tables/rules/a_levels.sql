-- The numbers from 1 to 100, for rules that count levels, weeks and the like.
CREATE TEMP TABLE levels AS
WITH RECURSIVE count (level) AS (SELECT 1 UNION ALL SELECT level + 1 FROM count WHERE level < 100)
SELECT level FROM count;
