using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.School;

namespace Zorvishek.Window.Tests;

public class TryOutTests
{
    [Fact]
    public void ButtonsAndFieldsAnswer() =>
        ScreenTest.Run(
            new TryOutInstaller(),
            screen =>
            {
                screen.Click("CountButton");
                screen.Click("CountButton");
                Assert.Equal("Нажато: 2", screen.Find<Label>("_counter").Text);

                screen.Type("_name", "Ёжик");
                Assert.Equal("Ёжик", screen.Find<TextBox>("_name").Text);
            }
        );
}
