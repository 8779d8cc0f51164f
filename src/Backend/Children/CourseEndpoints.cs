using Dapper;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Programme;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Children;

/// <summary>Where a child stands in its courses.</summary>
public static class CourseEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.Post(40, "/api/courses/current", SetCurrentCourse);
        routes.Post(41, "/api/courses/current-week", SetCurrentWeek);
        routes.Post(42, "/api/courses/week", ShowWeek);
        routes.Post(43, "/api/courses/current-lesson", SetCurrentLesson);
    }

    private static IResult SetCurrentCourse(
        Form form,
        Caller caller,
        Database database,
        Pupils pupils,
        Programmes programmes
    ) =>
        Answer.Ok(
            database.Write(connection =>
            {
                var child = Pupils.Find(connection, caller, caller.Child);
                var course = FindCourse(form, caller, child, programmes);
                connection.Execute(
                    """
                    UPDATE tokens SET main = @IsMain, course_id = @course
                    WHERE hash = @TokenHash AND child_id = @Child -- another one may have been chosen meanwhile
                    """,
                    new
                    {
                        course.IsMain,
                        course = course.Id,
                        caller.TokenHash,
                        caller.Child,
                    }
                );
                return pupils.ReadCourse(connection, child, course);
            })
        );

    /// <summary>Names no course: the current one is meant. The client replaces all its weeks by the answer.</summary>
    private static IResult SetCurrentWeek(Form form, Caller caller, Database database, Pupils pupils)
    {
        var week = form.Number("current_week");
        return Answer.Ok(
            database.Write(connection =>
            {
                var child = Pupils.Find(connection, caller, form.Number("current_child_id"));
                var course = pupils.CourseOnScreen(caller, child);
                if (course.Weeks.All(w => w.Number != week))
                    throw Refusal.NotFound("Эта неделя ещё закрыта.");
                connection.Execute(
                    """
                    INSERT INTO child_courses (child_id, main, course_id, current_week)
                    VALUES (@id, @main, @course, @week)
                    ON CONFLICT DO UPDATE SET current_week = @week
                    """,
                    new
                    {
                        id = child.Id,
                        main = course.IsMain,
                        course = course.Id,
                        week,
                    }
                );
                return pupils.ReadCourse(connection, child, course).Weeks;
            })
        );
    }

    /// <summary>A refusal beyond the last week gives the road its closed week.</summary>
    private static IResult ShowWeek(Form form, Caller caller, Database database, Pupils pupils)
    {
        using var connection = database.Open();
        var child = Pupils.Find(connection, caller, form.Number("child_id"));
        var number = form.Number("week");
        var week =
            pupils.CourseOnScreen(caller, child).Weeks.FirstOrDefault(week => week.Number == number)
            ?? throw Refusal.NotFound("Эта неделя ещё закрыта.");
        return Answer.Ok(Pupils.Progress(connection, child.Id).Describe([week])[0].Lessons);
    }

    private static IResult SetCurrentLesson(Form form, Caller caller, Database database, Programmes programmes)
    {
        database.Write(connection =>
        {
            var child = Pupils.Find(connection, caller, caller.Child);
            var course = FindCourse(form, caller, child, programmes);
            var lesson = form.Number("lesson_id");
            var week =
                course.Weeks.FirstOrDefault(week => week.Lessons.Any(l => l.Id == lesson))
                ?? throw Refusal.NotFound("Такого урока нет в программе.");
            connection.Execute(
                """
                INSERT INTO child_courses (child_id, main, course_id, current_week, lesson_id)
                VALUES (@id, @main, @course, @week, @lesson)
                ON CONFLICT DO UPDATE SET current_week = @week, lesson_id = @lesson
                """,
                new
                {
                    id = child.Id,
                    main = course.IsMain,
                    course = course.Id,
                    week = week.Number,
                    lesson,
                }
            );
        });
        return Answer.Ok();
    }

    /// <summary>Another device may have changed the child's programme: this one's road leads on through the old one.</summary>
    private static Course FindCourse(Form form, Caller caller, ChildRow child, Programmes programmes)
    {
        var key = new CourseKey(form.Flag("main"), form.Number("course_id"));
        var course = programmes.Current.Find(key);
        return course is not null && (key.IsMain || key == caller.CurrentCourse || course.IsFor(child.AgeGroupId))
            ? course
            : throw Refusal.NotFound("Такой программы у ученика нет.");
    }
}
