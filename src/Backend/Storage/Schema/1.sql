-- Dates are texts "yyyy-MM-dd HH:mm:ss" in UTC, flags are 0 or 1.

CREATE TABLE IF NOT EXISTS accounts (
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
CREATE INDEX IF NOT EXISTS accounts_by_guest_device ON accounts (guest_device);

CREATE TABLE IF NOT EXISTS tokens (
    hash TEXT PRIMARY KEY,
    account_id INTEGER NOT NULL REFERENCES accounts (id) ON DELETE CASCADE,
    kind TEXT NOT NULL, -- session, staff, reset or email
    device TEXT NOT NULL DEFAULT '',
    created_at TEXT NOT NULL
) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS tokens_by_account ON tokens (account_id);

CREATE TABLE IF NOT EXISTS social_bindings (
    account_id INTEGER NOT NULL REFERENCES accounts (id) ON DELETE CASCADE,
    type_id INTEGER NOT NULL,
    network_id TEXT NOT NULL,
    device TEXT NOT NULL,
    PRIMARY KEY (type_id, network_id)
) WITHOUT ROWID;

CREATE TABLE IF NOT EXISTS children (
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
CREATE INDEX IF NOT EXISTS children_by_account ON children (account_id);

-- Kept apart from the child: a room is large and only the room asks for it.
CREATE TABLE IF NOT EXISTS rooms (
    child_id INTEGER PRIMARY KEY REFERENCES children (id) ON DELETE CASCADE,
    state TEXT NOT NULL
);

CREATE TABLE IF NOT EXISTS child_courses (
    child_id INTEGER NOT NULL REFERENCES children (id) ON DELETE CASCADE,
    main INTEGER NOT NULL,
    course_id INTEGER NOT NULL,
    current_week INTEGER NOT NULL DEFAULT 1,
    lesson_id INTEGER NOT NULL DEFAULT 0,
    PRIMARY KEY (child_id, main, course_id)
) WITHOUT ROWID;

CREATE TABLE IF NOT EXISTS child_lessons (
    child_id INTEGER NOT NULL REFERENCES children (id) ON DELETE CASCADE,
    lesson_id INTEGER NOT NULL,
    video_played INTEGER NOT NULL DEFAULT 0,
    completed INTEGER NOT NULL DEFAULT 0,
    percent INTEGER,
    tasks INTEGER,
    correct INTEGER,
    PRIMARY KEY (child_id, lesson_id)
) WITHOUT ROWID;

CREATE TABLE IF NOT EXISTS child_games (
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

CREATE TABLE IF NOT EXISTS child_bonuses (
    child_id INTEGER NOT NULL REFERENCES children (id) ON DELETE CASCADE,
    date TEXT NOT NULL,
    day INTEGER NOT NULL,
    PRIMARY KEY (child_id, date)
) WITHOUT ROWID;

CREATE TABLE IF NOT EXISTS child_purchases (
    child_id INTEGER NOT NULL REFERENCES children (id) ON DELETE CASCADE,
    item_id INTEGER NOT NULL,
    count INTEGER NOT NULL,
    PRIMARY KEY (child_id, item_id)
) WITHOUT ROWID;

CREATE TABLE IF NOT EXISTS records (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    name TEXT NOT NULL DEFAULT '',
    hash TEXT NOT NULL,
    child_ids TEXT NOT NULL DEFAULT '[]',
    data BLOB NOT NULL -- the Base64 text as it came: its hash is taken over the text
);

-- Pictures of the sample that nobody has asked for yet: they are drawn then, and leave this list.
CREATE TABLE IF NOT EXISTS drawings (
    record_id INTEGER PRIMARY KEY REFERENCES records (id) ON DELETE CASCADE,
    drawing TEXT NOT NULL
);

CREATE TABLE IF NOT EXISTS tags (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    name TEXT NOT NULL,
    folded TEXT NOT NULL, -- lower case, Cyrillic too
    meta INTEGER NOT NULL,
    UNIQUE (meta, folded)
);

CREATE TABLE IF NOT EXISTS record_tags (
    record_id INTEGER NOT NULL REFERENCES records (id) ON DELETE CASCADE,
    tag_id INTEGER NOT NULL REFERENCES tags (id),
    PRIMARY KEY (record_id, tag_id)
) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS record_tags_by_tag ON record_tags (tag_id);

CREATE TABLE IF NOT EXISTS games (
    id INTEGER PRIMARY KEY, -- the game's content record
    title TEXT NOT NULL,
    reward_tickets INTEGER NOT NULL,
    updated_at TEXT NOT NULL
);

CREATE TABLE IF NOT EXISTS lessons (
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

CREATE TABLE IF NOT EXISTS lesson_games (
    lesson_id INTEGER NOT NULL REFERENCES lessons (id) ON DELETE CASCADE,
    position INTEGER NOT NULL,
    game_id INTEGER NOT NULL,
    preview_id INTEGER NOT NULL DEFAULT 0,
    PRIMARY KEY (lesson_id, position)
) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS lesson_games_by_game ON lesson_games (game_id);

CREATE TABLE IF NOT EXISTS age_groups (
    id INTEGER PRIMARY KEY, -- 1 to 4; also the id of the group's main course
    name TEXT NOT NULL,
    starting_age INTEGER NOT NULL,
    final_age INTEGER NOT NULL,
    topics TEXT NOT NULL -- JSON: id, name and description of each subject, in the week's order
);

-- The numbers up to 4 belong to the main courses.
CREATE TABLE IF NOT EXISTS additional_courses (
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
INSERT INTO sqlite_sequence (name, seq)
SELECT 'additional_courses', 100 WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = 'additional_courses');

CREATE TABLE IF NOT EXISTS tutorials (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    title TEXT NOT NULL,
    position INTEGER NOT NULL,
    game_data_id INTEGER NOT NULL
);

CREATE TABLE IF NOT EXISTS voiced_names (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    name TEXT NOT NULL UNIQUE,
    subname TEXT NOT NULL DEFAULT '[]',
    game_data_ids TEXT NOT NULL DEFAULT '[]'
);

CREATE TABLE IF NOT EXISTS room_items (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    inner_id TEXT NOT NULL UNIQUE,
    name TEXT NOT NULL,
    tickets_count INTEGER NOT NULL,
    popularity INTEGER NOT NULL DEFAULT 0,
    removed INTEGER NOT NULL DEFAULT 0
);

CREATE TABLE IF NOT EXISTS letters (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    account_id INTEGER NOT NULL REFERENCES accounts (id) ON DELETE CASCADE,
    subject TEXT NOT NULL,
    message TEXT NOT NULL,
    category TEXT NOT NULL,
    sent_at TEXT NOT NULL
);

-- Texts and lists that are answered as they stand: regions, help, licence …
CREATE TABLE IF NOT EXISTS documents (
    name TEXT PRIMARY KEY,
    json TEXT NOT NULL
) WITHOUT ROWID;

-- Which record came from which file of the sample programme. What staff have changed since stays theirs.
CREATE TABLE IF NOT EXISTS sample_records (
    key TEXT PRIMARY KEY,
    id INTEGER NOT NULL,
    changed INTEGER NOT NULL DEFAULT 0
) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS sample_records_by_id ON sample_records (id);
