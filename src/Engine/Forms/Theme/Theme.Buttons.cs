using Microsoft.Xna.Framework;
using Myra.Graphics2D;

namespace Zorvishek.Engine.Forms;

public partial class Theme
{
    private void AddButtons()
    {
        (string Name, Color Text, Color? Rim)[] colors =
        [
            ("green", Color.White, Palette.GreenLip),
            ("violet", Color.White, Palette.VioletLip),
            ("blue", Color.White, Palette.BlueLip),
            ("yellow", Palette.Ink, null),
            ("orange", Color.White, Palette.OrangeLip),
            ("white", Palette.Ink, null),
        ];
        foreach (var (name, text, rim) in colors)
        {
            ButtonStyles[name] = new PressStyle
            {
                Letters = Letter(Weight.Black, 40, text, rim),
                Depth = 8,
                Background = Patch($"button-{name}", 44, 50, 44, 64),
                PressedBackground = Patch($"button-{name}-pressed", 44, 50, 44, 64),
                DisabledBackground = Patch("button-disabled", 44, 50, 44, 64),
                Padding = new Thickness(40, 4, 40, 24),
                MinHeight = 114,
            };
            ButtonStyles[$"round-{name}"] = new PressStyle
            {
                Letters = Letter(Weight.Black, 40, text, rim),
                Depth = 8,
                Round = true,
                Background = new NinePatch(Picture($"round-{name}")),
                PressedBackground = new NinePatch(Picture($"round-{name}-pressed")),
                DisabledBackground = new NinePatch(Picture("round-disabled")),
            };
        }

        ButtonStyles["big-green"] = new PressStyle
        {
            Letters = Letter(Weight.Black, 58, Color.White, Palette.GreenLip),
            Depth = 12,
            Background = Patch("button-big-green", 56, 66, 56, 78),
            PressedBackground = Patch("button-big-green-pressed", 56, 66, 56, 78),
            DisabledBackground = Patch("button-disabled", 44, 50, 44, 64),
            Padding = new Thickness(48, 4, 48, 28),
            MinHeight = 144,
        };
        ButtonStyles["tile"] = new PressStyle
        {
            Letters = Letter(Weight.Heavy, 28, Palette.Ink),
            Depth = 4,
            Background = Patch("tile", 42, 42, 42, 60),
            DisabledBackground = Patch("tile-locked", 42, 42, 42, 60),
            Padding = new Thickness(20, 20, 20, 38),
        };
        // closed, yet a tap on it says why
        ButtonStyles["tile-locked"] = new PressStyle
        {
            Letters = Letter(Weight.Heavy, 28, Palette.Locked),
            Depth = 4,
            Background = Patch("tile-locked", 42, 42, 42, 60),
            Padding = new Thickness(20, 20, 20, 38),
        };
        // a picture or a text that can be pressed without a ground of its own
        ButtonStyles["bare"] = new PressStyle { Letters = Letter(Weight.Heavy, 36, Palette.Ink), Depth = 4 };
        ButtonStyles[""] = ButtonStyles["white"];

        AddCalmButtons("calm", Letter(Weight.Heavy, 32, Palette.Ink), Letter(Weight.Heavy, 32, Color.White), 80, 32);
        AddCalmButtons("staff", Letter(Weight.Heavy, 22, Palette.Ink), Letter(Weight.Heavy, 22, Color.White), 56, 20);
        AddEditorButtons();
    }

    /// <summary>Menu, way back and choices of the content editor.</summary>
    private void AddEditorButtons()
    {
        var on = Patch("calm-tab-on", 20, 20, 20, 24);
        ButtonStyles["staff-menu"] = new PressStyle
        {
            Letters = Letter(Weight.Heavy, 22, Palette.Ink),
            PressedBackground = on,
            Padding = new Thickness(16, 8),
            MinHeight = 64,
        };
        // the chosen one can't be pressed
        ButtonStyles["staff-menu-on"] = new PressStyle
        {
            Letters = Letter(Weight.Heavy, 22, Palette.Chosen, disabled: Palette.Chosen),
            Background = on,
            DisabledBackground = on,
            Padding = new Thickness(16, 8),
            MinHeight = 64,
        };
        ButtonStyles["staff-crumb"] = new PressStyle
        {
            Letters = Letter(Weight.Heavy, 24, Palette.Second),
            Height = 56,
        };
        ButtonStyles["staff-row"] = new PressStyle
        {
            Letters = Letter(Weight.Bold, 23, Palette.Ink),
            OverBackground = Patch("calm-row-hover", 20),
        };
        ButtonStyles["staff-entry"] = new PressStyle
        {
            Letters = Letter(Weight.Bold, 22, Palette.Ink),
            OverBackground = Patch("calm-row-hover", 20),
            Padding = new Thickness(20, 0),
        };
        ButtonStyles["staff-group"] = new PressStyle
        {
            Letters = Letter(Weight.Heavy, 22, Palette.Ink),
            Background = Patch("calm-group", 16),
            Padding = new Thickness(16, 0, 20, 0),
            Height = 48,
        };
        // a picture of the form, or the room for one
        ButtonStyles["staff-picture"] = new PressStyle
        {
            Letters = Letter(Weight.Heavy, 22, Palette.Second),
            Background = Patch("calm-field", 20),
            OverBackground = Patch("calm-field-focus", 20),
            Padding = new Thickness(8),
        };
        ButtonStyles["staff-choice"] = new PressStyle
        {
            Letters = Letter(Weight.Heavy, 24, Palette.Ink),
            Depth = 2,
            Background = Patch("calm-button-white", 20, 20, 20, 24),
            Padding = new Thickness(16, 0, 16, 4),
            Height = 72,
        };
    }

    private void AddCalmButtons(string page, LetterStyle ink, LetterStyle white, int height, int side)
    {
        foreach (var color in (string[])["white", "violet", "green"])
        {
            var face = Patch($"calm-button-{color}", 20, 20, 20, 24);
            ButtonStyles[$"{page}-{color}"] = new PressStyle
            {
                Letters = color == "white" ? ink : white,
                Depth = 2,
                Background = face,
                DisabledBackground = Patch("calm-button-disabled", 20, 20, 20, 24),
                Padding = new Thickness(side, 0, side, 4),
                Height = height,
            };
        }

        // can be pressed, though there is nothing to gain by it yet
        ButtonStyles[$"{page}-idle"] = new PressStyle
        {
            Letters = Letter(Weight.Heavy, page == "calm" ? 32 : 22, Palette.Disabled),
            Depth = 2,
            Background = Patch("calm-button-disabled", 20, 20, 20, 24),
            Padding = new Thickness(side, 0, side, 4),
            Height = height,
        };

        var on = Patch("calm-tab-on", 20, 20, 20, 24);
        var chosen = Letter(Weight.Heavy, page == "calm" ? 32 : 22, Palette.Chosen);
        ButtonStyles[$"{page}-tab"] = new PressStyle
        {
            Letters = ink,
            PressedBackground = on,
            Padding = new Thickness(side, 0),
            Height = height,
        };
        ButtonStyles[$"{page}-tab-on"] = new PressStyle
        {
            Letters = chosen,
            Background = on,
            Padding = new Thickness(side, 0),
            Height = height,
        };
        var link = Letter(Weight.Bold, page == "calm" ? 30 : 22, Palette.Link);
        ButtonStyles[$"{page}-link"] = new PressStyle { Letters = link, Height = height };
    }
}
