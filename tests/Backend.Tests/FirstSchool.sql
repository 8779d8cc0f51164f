-- A school.db as the first families have it, with one family and what staff have changed. Later forms of the tables
-- never change this file: it shows that a real old one still opens.

CREATE TABLE accounts (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    email TEXT NOT NULL UNIQUE,
    password TEXT, -- salted hash; none for guests
    is_staff INTEGER NOT NULL DEFAULT 0,
    guest_device TEXT, -- hash of the device that opened a guest account
    name TEXT NOT NULL DEFAULT '',
    surname TEXT NOT NULL DEFAULT '',
    patronymic TEXT NOT NULL DEFAULT '',
    phone TEXT NOT NULL DEFAULT '',
    region_name TEXT NOT NULL DEFAULT '',
    timezone TEXT NOT NULL DEFAULT '',
    email_verified INTEGER NOT NULL DEFAULT 0,
    referral_code TEXT NOT NULL,
    tutorial_seen INTEGER NOT NULL DEFAULT 0,
    mark INTEGER NOT NULL DEFAULT 0,
    current_child_id INTEGER
);
CREATE INDEX accounts_by_guest_device ON accounts (guest_device);
CREATE TABLE tokens (
    hash TEXT PRIMARY KEY,
    account_id INTEGER NOT NULL REFERENCES accounts (id) ON DELETE CASCADE,
    kind TEXT NOT NULL, -- session, staff, reset or email
    device TEXT NOT NULL DEFAULT '',
    created_at TEXT NOT NULL
) WITHOUT ROWID;
CREATE INDEX tokens_by_account ON tokens (account_id);
CREATE TABLE social_bindings (
    account_id INTEGER NOT NULL REFERENCES accounts (id) ON DELETE CASCADE,
    type_id INTEGER NOT NULL,
    network_id TEXT NOT NULL,
    device TEXT NOT NULL,
    PRIMARY KEY (type_id, network_id)
) WITHOUT ROWID;
CREATE TABLE children (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    account_id INTEGER NOT NULL REFERENCES accounts (id) ON DELETE CASCADE,
    name TEXT NOT NULL,
    avatar INTEGER NOT NULL,
    gender TEXT NOT NULL DEFAULT '',
    birthday TEXT NOT NULL,
    is_sequential INTEGER NOT NULL DEFAULT 0,
    age_group_id INTEGER NOT NULL,
    age_group_count_change INTEGER NOT NULL DEFAULT 0,
    tickets_count INTEGER NOT NULL DEFAULT 0,
    earned_tickets INTEGER NOT NULL DEFAULT 0,
    remind_about_lessons INTEGER NOT NULL DEFAULT 0,
    notification_days_of_week TEXT NOT NULL DEFAULT '',
    notification_time_send TEXT NOT NULL DEFAULT '',
    starting_teaching TEXT NOT NULL,
    hint_show INTEGER NOT NULL DEFAULT 1,
    spent_time INTEGER NOT NULL DEFAULT 0,
    main INTEGER NOT NULL DEFAULT 1, -- the current course; the main one's id is the age group
    course_id INTEGER NOT NULL
);
CREATE INDEX children_by_account ON children (account_id);
CREATE TABLE rooms (
    child_id INTEGER PRIMARY KEY REFERENCES children (id) ON DELETE CASCADE,
    state TEXT NOT NULL
);
CREATE TABLE child_courses (
    child_id INTEGER NOT NULL REFERENCES children (id) ON DELETE CASCADE,
    main INTEGER NOT NULL,
    course_id INTEGER NOT NULL,
    current_week INTEGER NOT NULL DEFAULT 1,
    lesson_id INTEGER NOT NULL DEFAULT 0,
    PRIMARY KEY (child_id, main, course_id)
) WITHOUT ROWID;
CREATE TABLE child_lessons (
    child_id INTEGER NOT NULL REFERENCES children (id) ON DELETE CASCADE,
    lesson_id INTEGER NOT NULL,
    video_played INTEGER NOT NULL DEFAULT 0,
    completed INTEGER NOT NULL DEFAULT 0,
    percent INTEGER,
    tasks INTEGER,
    correct INTEGER,
    PRIMARY KEY (child_id, lesson_id)
) WITHOUT ROWID;
CREATE TABLE child_games (
    child_id INTEGER NOT NULL REFERENCES children (id) ON DELETE CASCADE,
    game_id INTEGER NOT NULL,
    lesson_id INTEGER NOT NULL,
    status INTEGER NOT NULL,
    attempts INTEGER NOT NULL DEFAULT 1,
    description TEXT,
    rewarded INTEGER NOT NULL DEFAULT 0,
    rewarded_by INTEGER, -- the status word whose result was paid
    PRIMARY KEY (child_id, game_id)
) WITHOUT ROWID;
CREATE TABLE child_bonuses (
    child_id INTEGER NOT NULL REFERENCES children (id) ON DELETE CASCADE,
    date TEXT NOT NULL,
    day INTEGER NOT NULL,
    PRIMARY KEY (child_id, date)
) WITHOUT ROWID;
CREATE TABLE child_purchases (
    child_id INTEGER NOT NULL REFERENCES children (id) ON DELETE CASCADE,
    item_id INTEGER NOT NULL,
    count INTEGER NOT NULL,
    PRIMARY KEY (child_id, item_id)
) WITHOUT ROWID;
CREATE TABLE records (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    name TEXT NOT NULL DEFAULT '',
    hash TEXT NOT NULL,
    child_ids TEXT NOT NULL DEFAULT '[]',
    data BLOB NOT NULL -- the Base64 text as it came: its hash is taken over the text
);
CREATE TABLE drawings (
    record_id INTEGER PRIMARY KEY REFERENCES records (id) ON DELETE CASCADE,
    drawing TEXT NOT NULL
);
CREATE TABLE tags (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    name TEXT NOT NULL,
    folded TEXT NOT NULL, -- lower case, Cyrillic too
    meta INTEGER NOT NULL,
    UNIQUE (meta, folded)
);
CREATE TABLE record_tags (
    record_id INTEGER NOT NULL REFERENCES records (id) ON DELETE CASCADE,
    tag_id INTEGER NOT NULL REFERENCES tags (id),
    PRIMARY KEY (record_id, tag_id)
) WITHOUT ROWID;
CREATE INDEX record_tags_by_tag ON record_tags (tag_id);
CREATE TABLE games (
    id INTEGER PRIMARY KEY, -- the game's content record
    title TEXT NOT NULL,
    reward_tickets INTEGER NOT NULL,
    updated_at TEXT NOT NULL
);
CREATE TABLE lessons (
    id INTEGER PRIMARY KEY, -- the lesson's content record
    name TEXT NOT NULL,
    description TEXT NOT NULL,
    age_group_id INTEGER NOT NULL,
    topic_id INTEGER NOT NULL,
    week INTEGER NOT NULL,
    number_in_week INTEGER NOT NULL DEFAULT 0,
    additional_program_id INTEGER,
    is_seasonal INTEGER NOT NULL DEFAULT 0,
    is_test INTEGER NOT NULL DEFAULT 0,
    is_public INTEGER NOT NULL DEFAULT 0,
    video TEXT NOT NULL DEFAULT '',
    icon TEXT NOT NULL DEFAULT '',
    games_count INTEGER NOT NULL DEFAULT 0,
    created_at TEXT NOT NULL,
    updated_at TEXT NOT NULL,
    deleted_at TEXT
);
CREATE TABLE lesson_games (
    lesson_id INTEGER NOT NULL REFERENCES lessons (id) ON DELETE CASCADE,
    position INTEGER NOT NULL,
    game_id INTEGER NOT NULL,
    preview_id INTEGER NOT NULL DEFAULT 0,
    PRIMARY KEY (lesson_id, position)
) WITHOUT ROWID;
CREATE INDEX lesson_games_by_game ON lesson_games (game_id);
CREATE TABLE age_groups (
    id INTEGER PRIMARY KEY, -- 1 to 4; also the id of the group's main course
    name TEXT NOT NULL,
    starting_age INTEGER NOT NULL,
    final_age INTEGER NOT NULL,
    topics TEXT NOT NULL -- JSON: id, name and description of each subject, in the week's order
);
CREATE TABLE additional_courses (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    name TEXT NOT NULL,
    description TEXT NOT NULL DEFAULT '',
    short_description TEXT NOT NULL DEFAULT '',
    is_sequential INTEGER NOT NULL DEFAULT 0,
    game_data_id INTEGER NOT NULL DEFAULT 0,
    course_preview TEXT NOT NULL DEFAULT '',
    age_group_ids TEXT NOT NULL DEFAULT '[]',
    active INTEGER NOT NULL DEFAULT 0
);
CREATE TABLE tutorials (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    title TEXT NOT NULL,
    position INTEGER NOT NULL,
    game_data_id INTEGER NOT NULL
);
CREATE TABLE voiced_names (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    name TEXT NOT NULL UNIQUE,
    subname TEXT NOT NULL DEFAULT '[]',
    game_data_ids TEXT NOT NULL DEFAULT '[]'
);
CREATE TABLE room_items (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    inner_id TEXT NOT NULL UNIQUE,
    name TEXT NOT NULL,
    tickets_count INTEGER NOT NULL,
    popularity INTEGER NOT NULL DEFAULT 0,
    removed INTEGER NOT NULL DEFAULT 0
);
CREATE TABLE letters (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    account_id INTEGER NOT NULL REFERENCES accounts (id) ON DELETE CASCADE,
    subject TEXT NOT NULL,
    message TEXT NOT NULL,
    category TEXT NOT NULL,
    sent_at TEXT NOT NULL
);
CREATE TABLE documents (
    name TEXT PRIMARY KEY,
    json TEXT NOT NULL
) WITHOUT ROWID;
CREATE TABLE sample_records (
    key TEXT PRIMARY KEY,
    id INTEGER NOT NULL,
    changed INTEGER NOT NULL DEFAULT 0
) WITHOUT ROWID;
CREATE INDEX sample_records_by_id ON sample_records (id);

PRAGMA user_version = 6; -- the programme was changed so often
INSERT INTO accounts (id, email, password, is_staff, guest_device, name, surname, patronymic, phone, region_name, timezone, email_verified, referral_code, tutorial_seen, mark, current_child_id) VALUES
(2, 'staff@example.test', '210000.C14UH2P87GYOJxUL+5rlLg==.ebnAgjaWP1YA5FelTuS4oc/Nx6bik6aW78v6mZSy4po=', 1, NULL, 'Редактор', '', '', '', 'Москва', '+03:00', 1, 'tcbqQAuXAl', 0, 0, NULL),
(3, 'anna@example.test', '210000.sErLyJ34OiPpfKC0z+RHhQ==.fWzczCCvjdovKgrmAGJm6ZvzO1I9fKOsZ2ufBh7s9c4=', 0, NULL, 'Анна', '', '', '', 'Москва', '+03:00', 0, 'Q29dKK_Sx0', 0, 0, 3);
INSERT INTO tokens (hash, account_id, kind, device, created_at) VALUES
-- the hash of "an old sign-in"
('A5C0E031020CAC13AADDAF70B0DAF929F7E41C436D0E0889DE462D0667FF291E', 3, 'session', '55579B557896D0CE1764C47FED644F9B35F58BAD620674AF23F356D80ED0C503', '2026-12-24 06:37:49');
INSERT INTO children (id, account_id, name, avatar, gender, birthday, is_sequential, age_group_id, age_group_count_change, tickets_count, earned_tickets, remind_about_lessons, notification_days_of_week, notification_time_send, starting_teaching, hint_show, spent_time, main, course_id) VALUES
(3, 3, 'Петя', 10, '', '2022-03-05', 0, 2, 0, 20, 50, 0, '', '', '2026-12-24 06:37:49', 1, 0, 1, 2);
INSERT INTO rooms (child_id, state) VALUES
(3, 'AAEAAAD');
INSERT INTO child_lessons (child_id, lesson_id, video_played, completed, percent, tasks, correct) VALUES
(3, 21265, 1, 0, NULL, NULL, NULL);
INSERT INTO child_games (child_id, game_id, lesson_id, status, attempts, description, rewarded, rewarded_by) VALUES
(3, 21247, 21265, 16777473, 1, '', 1, 16777473),
(3, 21251, 21265, 16777473, 1, '', 1, 16777473);
INSERT INTO child_purchases (child_id, item_id, count) VALUES
(3, 25, 1);
INSERT INTO age_groups (id, name, starting_age, final_age, topics) VALUES
(2, '3-4 года', 3, 4, '[]');
INSERT INTO additional_courses (id, name, description, short_description, is_sequential, game_data_id, course_preview, age_group_ids, active) VALUES
(101, 'Наши звери', 'Ребёнок узнаёт зверей и птиц.', 'С бабушкой', 0, 20574, '', '[1,2,3]', 1),
(102, 'Мастерская', 'Кто чем работает и что для чего нужно.', 'Инструменты и профессии', 0, 21523, '', '[3,4]', 1);
INSERT INTO lessons (id, name, description, age_group_id, topic_id, week, number_in_week, additional_program_id, is_seasonal, is_test, is_public, video, icon, games_count, created_at, updated_at, deleted_at) VALUES
(21265, 'Кто живёт у бабушки', 'Корова и кошка', 2, 1, 1, 0, NULL, 0, 0, 1, '/files/videos/150.mp4', '/files/videos/150.jpg', 5, '2026-12-24 06:37:44', '2026-12-24 06:38:05', NULL),
(24376, 'Слон и его друзья', 'Слон и кошка', 1, 1, 1, 0, 101, 0, 0, 1, '/files/videos/160.mp4', '20574', 5, '2026-12-24 06:37:44', '2026-12-24 06:37:44', NULL);
INSERT INTO lesson_games (lesson_id, position, game_id, preview_id) VALUES
(24376, 0, 21247, 20862),
(21265, 0, 21247, 20862),
(21265, 1, 21251, 21248),
(21265, 2, 21256, 21252),
(21265, 3, 21263, 21257),
(21265, 4, 21264, 21244);
INSERT INTO games (id, title, reward_tickets, updated_at) VALUES
(21247, 'Разложи по местам', 5, '2026-12-24 06:37:44'),
(21251, 'Новое слово', 5, '2026-12-24 06:37:44'),
(21256, 'Раскраска', 5, '2026-12-24 06:37:44'),
(21263, 'Шарики', 5, '2026-12-24 06:37:44'),
(21264, 'Восстанови ряд', 5, '2026-12-24 06:37:44');
INSERT INTO tutorials (id, title, position, game_data_id) VALUES
(1, 'Наша дорога', 1, 24765),
(2, 'В уроке — короткое видео и пять игр', 2, 24766);
INSERT INTO voiced_names (id, name, subname, game_data_ids) VALUES
(1, 'Маша', '["Мария","Манечка"]', '[24770,24771,24772]');
INSERT INTO room_items (id, inner_id, name, tickets_count, popularity, removed) VALUES
(25, 'bed_1', 'Кроватка', 12, 1, 0),
(26, 'bed_2', 'Рыжая', 40, 0, 0);
INSERT INTO sample_records (key, id, changed) VALUES
('lesson/2/1/1/1', 21247, 0),
('lesson/2/1/1/2', 21251, 0),
('lesson/2/1/1/3', 21256, 0),
('lesson/2/1/1/4', 21263, 0),
('lesson/2/1/1/5', 21264, 0),
('lesson/2/1/1', 21265, 1),
('tutorial/week', 24765, 0),
('tutorial/lesson', 24766, 0),
('name/Маша/0', 24770, 0),
('name/Маша/1', 24771, 0),
('name/Маша/2', 24772, 0);
