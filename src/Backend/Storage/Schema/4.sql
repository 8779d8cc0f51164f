-- What only the family can tell stands in the file twice: a bad spot takes the one or the other.
-- A step that adds a column to one of these tables makes its index anew.
CREATE INDEX accounts_again ON accounts (
    name, surname, patronymic, phone, region_name, timezone, email, email_verified, password, is_staff, guest_device,
    referral_code, tutorial_seen, mark
);
CREATE INDEX children_again ON children (
    name, account_id, avatar, gender, birthday, is_sequential, age_group_id, age_group_count_change, tickets_count,
    earned_tickets, remind_about_lessons, notification_days_of_week, notification_time_send, starting_teaching, hint_show,
    spent_time
);
CREATE INDEX rooms_again ON rooms (state);
CREATE INDEX child_games_again ON child_games (lesson_id, status, attempts, rewarded, rewarded_by);
CREATE INDEX child_lessons_again ON child_lessons (video_played, completed, percent, tasks, correct);
CREATE INDEX child_courses_again ON child_courses (current_week, lesson_id);
CREATE INDEX child_purchases_again ON child_purchases (count);
