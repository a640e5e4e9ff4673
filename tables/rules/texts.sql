INSERT INTO i18n_translations (id, language_id, sentence, translation)
SELECT rowid * 10 + 1, 1, key, en FROM texts
UNION ALL
SELECT rowid * 10 + 2, 2, key, zh FROM texts;
