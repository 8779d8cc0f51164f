using Myra.Graphics2D.UI;

namespace Zorvishek.School.Editor;

/// <summary>Why a game can't be stored as it is, in words for staff.</summary>
/// <param name="Field">Where to mend it.</param>
public sealed record GameProblem(string Title, string Text, Widget? Field = null);
