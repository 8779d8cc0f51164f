using Autofac;

namespace Zorvishek.School.Editor;

/// <summary>The editors of all kinds of games, a line each, and the page that they share.</summary>
public sealed class GameEditorsInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<NewGameDefaults>().SingleInstance();
        builder.RegisterType<GamePickers>().SingleInstance();
        builder.RegisterType<CommonGameFields>().SingleInstance();
        builder.RegisterType<GamePreview>().SingleInstance();
        builder.RegisterType<SavingVeil>().SingleInstance();
        builder.RegisterType<GameSaving>().SingleInstance();
        builder.RegisterType<GameEditorPage>().SingleInstance();
        builder.RegisterPage<ColorSelectorView>();

        Add<Game1EditorView>();
        Add<Game2EditorView>();
        Add<Game3EditorView>();
        Add<Game4EditorView>();
        Add<Game5EditorView>();
        Add<Game6EditorView>();
        Add<Game7EditorView>();
        Add<Game8EditorView>();
        Add<Game9EditorView>();
        Add<Game10EditorView>();
        Add<Game11EditorView>();
        Add<Game12EditorView>();
        Add<Game13EditorView>();
        Add<Game14EditorView>();
        Add<Game15EditorView>();

        void Add<TEditor>()
            where TEditor : IMiniGameEditorView =>
            builder.RegisterType<TEditor>().As<IMiniGameEditorView>().SingleInstance();
    }
}
