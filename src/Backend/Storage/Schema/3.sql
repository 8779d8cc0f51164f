-- Payments of tickets that the client has named: one whose answer was lost comes again, and counts once.
CREATE TABLE child_payments (
    child_id INTEGER NOT NULL REFERENCES children (id) ON DELETE CASCADE,
    name TEXT NOT NULL,
    PRIMARY KEY (child_id, name)
) WITHOUT ROWID;
