-- The id of the save that a lesson or a programme holds. One that began from another is refused.
ALTER TABLE lessons ADD COLUMN save_id TEXT NOT NULL DEFAULT '';
ALTER TABLE additional_courses ADD COLUMN save_id TEXT NOT NULL DEFAULT '';

-- A child may still win a game that staff have deleted meanwhile.
ALTER TABLE games ADD COLUMN deleted_at TEXT;
