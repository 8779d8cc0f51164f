-- Who studies, and in which course, is a matter of each sign-in: the account had one child for all its devices.
ALTER TABLE tokens ADD COLUMN child_id INTEGER REFERENCES children (id) ON DELETE SET NULL;
ALTER TABLE tokens ADD COLUMN main INTEGER;
ALTER TABLE tokens ADD COLUMN course_id INTEGER;
UPDATE tokens SET (child_id, main, course_id) = (
    SELECT child.id, child.main, child.course_id
    FROM accounts JOIN children AS child ON child.id = current_child_id WHERE accounts.id = tokens.account_id
);
ALTER TABLE accounts DROP COLUMN current_child_id;
ALTER TABLE children DROP COLUMN main;
ALTER TABLE children DROP COLUMN course_id;
