-- What an activity needs beside its row in events.txt.
SELECT sheet, place, 'needs the text ' || key
FROM (SELECT 'events' AS sheet, rowid AS place, name AS key FROM events UNION SELECT 'events', rowid, subtitle FROM events
      UNION SELECT 'events', rowid, about FROM events UNION SELECT 'event_tasks', rowid, text FROM event_tasks)
WHERE key NOT IN (SELECT key FROM texts);

-- A text in all languages at once.
CREATE TEMP TABLE wide_texts AS
SELECT key, '{"Texts": [{"Language": 1, "Text": "' || replace(en, '"', '\"') || '"}, {"Language": 2, "Text": "' ||
       replace(zh, '"', '\"') || '"}]}' AS text
FROM texts;
CREATE INDEX temp.wide_texts_index ON wide_texts (key);

INSERT INTO activities
SELECT id, name, (SELECT text FROM wide_texts WHERE key = name), (SELECT text FROM wide_texts WHERE key = name),
       (SELECT text FROM wide_texts WHERE key = subtitle), (SELECT text FROM wide_texts WHERE key = about),
       kind, lable, template, link, done, priority, picture, 1, CASE WHEN days > 0 THEN 2 ELSE 1 END, begin, begin, "end",
       days * 86400000, rewards, url, period
FROM events;

INSERT INTO activity_tasks
SELECT event, id, day, (SELECT text FROM wide_texts WHERE key = task.text), target, 0, 0, '', trigger, key1, key2, 0, 0,
       'Accumulate', target, id, 0, 1000, rewards
FROM event_tasks AS task;
