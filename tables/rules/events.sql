-- A text in all languages at once.
CREATE TEMP TABLE wide_texts AS
SELECT key, '{"Texts": [{"Language": 1, "Text": "' || replace(en, '"', '\"') || '"}, {"Language": 2, "Text": "' ||
       replace(zh, '"', '\"') || '"}]}' AS text
FROM texts WHERE key LIKE 'Event\_%' ESCAPE '\' OR key LIKE 'Task\_%' ESCAPE '\';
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
