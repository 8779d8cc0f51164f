using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>One page of the additional programmes.</summary>
internal sealed class AdditionalCoursesScreen
{
    public const int Places = 6;
    private const int InRow = 3;

    /// <summary>From the middle of the page; a little uneven, for clouds stand in no row.</summary>
    private static readonly Point[] s_slots =
    [
        new(-560, -176),
        new(0, -206),
        new(560, -166),
        new(-545, 254),
        new(10, 224),
        new(565, 264),
    ];

    private static readonly string[] s_clouds = ["cloud-seat-1", "cloud-seat-2", "cloud-seat-3"];

    public Panel Content { get; } = new();

    /// <param name="current">While the child is in its main course, the first programme of all counts as current.</param>
    public void SpawnPrograms(
        IReadOnlyList<AdditionalProgram> programs,
        List<AdditionalCourseLable> lables,
        int page,
        ICourse? current,
        Action<AdditionalProgram> open
    )
    {
        foreach (var (i, program) in programs.Index())
        {
            var isFirst = page == 0 && i == 0;
            var isCurrent = current is { IsMain: false } ? program.Id == current.ID : isFirst;
            var cloud = s_clouds[(i + i / InRow) % s_clouds.Length];
            var lable = new AdditionalCourseLable(program, isCurrent, cloud, isUpper: i < InRow, open);
            (lable.Content.Left, lable.Content.Top) = (s_slots[i].X, s_slots[i].Y);
            Content.Widgets.Add(lable.Content);
            lables.Add(lable);
        }
    }
}
