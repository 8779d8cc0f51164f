-- Whoever looks through all records finds their ids here. In the table their long texts lie between them.
CREATE INDEX records_by_name ON records (name);
