-- As of lessons and programmes: the id of the save that the row holds.
ALTER TABLE voiced_names ADD COLUMN save_id TEXT NOT NULL DEFAULT '';
ALTER TABLE tutorials ADD COLUMN save_id TEXT NOT NULL DEFAULT '';
ALTER TABLE room_items ADD COLUMN save_id TEXT NOT NULL DEFAULT '';
