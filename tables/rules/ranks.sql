-- Every level asks for a little more than the one before. Each fifth brings diamonds.
INSERT INTO player_ranks
SELECT level, 'level' || level, 'Level ' || level, 'Rank_Level', 50 * (level - 1) * level,
       CASE WHEN level = 1 THEN '[]' WHEN level % 5 = 0 THEN '[[2,' || (4 * level) || '],[3,' || (100 * level) || ']]'
            ELSE '[[3,' || (50 * level) || ']]' END
FROM levels WHERE level <= 40;
