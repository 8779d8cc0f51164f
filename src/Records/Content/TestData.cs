/*
 * A content record that adds only a description to ContentData.
 */
namespace Zorvishek.Records;

[StoredAs("Assets.Scripts.Common.Data.TestData")]
public sealed class TestData : ContentData
{
    public string? Description { get; set; }
}
