using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>Plays a game that has no kind yet: the star is the right answer, the cloud a wrong one.</summary>
public sealed class StandInGameView : MiniGameView
{
    public StandInGameView(MiniGame game, GameScreen screen)
        : base(game, screen)
    {
        AddAnswer("RightAnswer", "star-full", -300, scale: 3, () => game.GameOver(true));
        AddAnswer("WrongAnswer", "cloud-1", 300, scale: 1, () => game.GameOver(false));
    }

    private void AddAnswer(string name, string picture, float left, float scale, Action choose)
    {
        var answer = Frame.Field.Add(
            new IconNode(picture)
            {
                Name = name,
                Place = new Vector2(left, 0),
                Scale = new(scale),
            }
        );
        answer.PointerDown += _ => answer.Press();
        answer.PointerUp += _ => answer.Release();
        answer.Clicked += _ => choose();
    }
}

public sealed class StandInGameInstaller()
    : GameInstaller<MiniGame, StandInGameView>(
        new("Игра", "StandInGame", id => new MiniGame(id), () => new MiniGame())
    );
