using System.Text;
using Xunit;
using Zorvishek.School.Editor;

namespace Zorvishek.School.Tests.Editor;

public sealed class KaraokeLoadersTests
{
    private const string Srt = """
        7
        00:01:02,500 --> 00:01:04,000
        Ёлка
        второй строки нет

        8
        00:01:05,5 --> 01:00:00,000
        Зайка


        """;

    private const string Ass = """
        [Events]
        Dialogue: 0,0:00:05.00,0:00:08.50,Default,,0,0,0,,прочь{\k50}Ёл{\i1}прочь{\k30}ка
        Dialogue: 1,0:00:05.00,0:00:08.50,Default,,0,0,0,,другой слой
        Dialogue: 0,0:00:05.00,0:00:08.50,Title,,0,0,0,,другой стиль
        Dialogue: 0,0:01:00.25,0:01:02.00,Default,,0,0,0,,Зайка

        """;

    /// <summary>Each piece as its line, its seconds and its text.</summary>
    [Theory]
    [InlineData(Srt, KaraokeTextFormat.srt, "7 62.5-64 Ёлка|8 65.005-3600 Зайка")]
    [InlineData(Ass, KaraokeTextFormat.ass, "1 5-5.5 Ёл|1 5.5-5.8 ка|2 60.25-62 Зайка")]
    [InlineData("Ёлка\n\nЗайка\n", KaraokeTextFormat.txt, "1 1-2 Ёлка|2 3-4 Зайка")]
    [InlineData(Ass, KaraokeTextFormat.srt, "")]
    public void ASongHasTheSameTextAndTimesHoweverItWasSaved(string text, KaraokeTextFormat format, string expected)
    {
        Encoding[] encodings =
        [
            new UTF8Encoding(false),
            new UTF8Encoding(true),
            Encoding.Unicode,
            CodePagesEncodingProvider.Instance.GetEncoding(1251)!,
        ];
        var path = Path.GetTempFileName();
        foreach (var encoding in encodings)
        foreach (var lineEnd in (string[])["\n", "\r\n"])
        {
            File.WriteAllText(path, text.ReplaceLineEndings(lineEnd), encoding);

            var nodes = KaraokeLoaders.Load(path, format);

            var read = nodes.Select(node =>
                FormattableString.Invariant($"{node.index} {node.startTime:0.###}-{node.endTime:0.###} {node.text}")
            );
            Assert.Equal(expected, string.Join('|', read));
        }
        File.Delete(path);
    }
}
