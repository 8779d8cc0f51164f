-- Which game stood where in a lesson before its last change: a child may have won it offline.
CREATE TABLE former_games (
    lesson_id INTEGER NOT NULL REFERENCES lessons (id) ON DELETE CASCADE,
    position INTEGER NOT NULL,
    game_id INTEGER NOT NULL,
    PRIMARY KEY (lesson_id, position)
) WITHOUT ROWID;
-- The sample's games are numbered from 1 below the key of their lesson.
INSERT INTO former_games (lesson_id, position, game_id)
WITH numbers (number) AS (VALUES (1), (2), (3), (4), (5), (6))
SELECT lessons.id, number - 1, game.id
FROM lessons JOIN sample_records lesson ON lesson.id = lessons.id
JOIN numbers
JOIN sample_records game ON game.key = lesson.key || '/' || number;
