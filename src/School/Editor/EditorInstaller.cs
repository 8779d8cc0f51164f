using Autofac;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.MiniGames;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.School.Editor;

/// <summary>The content editor's scene. A page is one line here.</summary>
public class EditorInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        Layout.AddWidgets(typeof(TextFieldView));

        builder.Register(_ => AdminPanelConfig.Load()).SingleInstance();
        builder.RegisterType<StaffDevice>().SingleInstance();
        builder.RegisterType<EditorMessage>(); // one for each who asks
        builder.RegisterType<SaveRequestPopup>().SingleInstance();
        builder.RegisterType<SaveErrorPopup>().SingleInstance();
        builder.RegisterType<ConfirmDeletePopup>().SingleInstance();
        builder.RegisterType<HeaderPath>().AsSelf().As<IHeaderView>().SingleInstance();
        builder.RegisterType<SaveWait>().SingleInstance();
        builder.RegisterType<PageServices>().SingleInstance();
        builder.RegisterType<TagsHandler>().SingleInstance();
        builder.Register(_ => new HttpClient()).SingleInstance();
        builder.RegisterType<PictureLoader>().SingleInstance();
        builder.RegisterType<RegisteredRecords>().SingleInstance();
        builder.RegisterType<SoundsTable>().SingleInstance();
        builder.RegisterType<SoundEditor>().SingleInstance();
        builder.RegisterType<GivenSound>().SingleInstance();
        builder.RegisterType<VoicedNamesTable>().SingleInstance();
        builder.RegisterType<NamesCreator>().SingleInstance();
        builder.RegisterType<MultiNameResultPopup>().SingleInstance();
        builder.RegisterType<MultiNamesProgressPopup>().SingleInstance();
        builder.RegisterType<MultiNamesEditor>().SingleInstance();
        builder.RegisterType<ApiLessonRepository>().SingleInstance();
        builder.RegisterType<ApiGameRepository>().SingleInstance();
        builder.RegisterType<MiniGameEditor>().As<IMiniGameEditor>().SingleInstance();
        builder.RegisterType<RoomItemsPriceTableEditor>().SingleInstance();

        builder.RegisterType<EditorFrame>().SingleInstance();
        builder.RegisterType<ContentGridPanel>().SingleInstance();
        builder.RegisterType<GameTypesGridView>().SingleInstance();
        builder.RegisterType<LessonOpening>().SingleInstance();
        builder.RegisterType<MainCourseEditor>().SingleInstance();
        builder.RegisterType<AdditionalLessonsTable>().SingleInstance();
        builder.RegisterType<TestsTable>().SingleInstance();
        builder.RegisterType<CategoriesSoConfig>().SingleInstance();
        AddPages(builder);
        builder.RegisterModule<GameEditorsInstaller>();
        builder.RegisterPage<ImageBrowserView>(); // pickers lie over any page that asks
        builder.RegisterPage<ImageEditorView>();
        builder.RegisterPage<SoundBrowserView>();
        builder.RegisterPage<SoundEditorView>();
        builder.RegisterType<HeaderView>().SingleInstance();
        builder.RegisterType<SidePanelView>().SingleInstance();
        builder.RegisterType<WorkNotices>().SingleInstance();
        builder.RegisterType<TestOpenHandler>().As<IAdminMainMenuHandler>().SingleInstance();
        builder.RegisterType<ContentAddHandler>().As<IAdminMainMenuHandler>().SingleInstance();
        builder.RegisterType<AdminPanelController>().SingleInstance();
        builder.RegisterType<ExitAdminRequest>().SingleInstance();
        builder.RegisterType<AdminAuthorizationView>().SingleInstance();
    }

    /// <summary>Later pages lie above earlier ones.</summary>
    protected virtual void AddPages(ContainerBuilder builder)
    {
        builder.RegisterPage<MainCoursesView>(AdminMenuCategoryType.MainProgram);
        builder.RegisterPage<MainLessonsTableView>();
        builder.RegisterPage<LessonEditorView>();
        builder.RegisterType<LessonDoor>().SingleInstance(); // to that page
        builder.RegisterPage<AdditionalCoursesTableView>(AdminMenuCategoryType.AdditionalProgram);
        builder.RegisterPage<AdditionalCourseEditorView>();
        builder.RegisterPage<AdditionalLessonsTableView>();
        builder.RegisterPage<TestsTableView>();
        builder.RegisterPage<RoomItemsTableView>(AdminMenuCategoryType.ElementsOfRoom);
        builder.RegisterPage<SettingsEditorView>(AdminMenuCategoryType.ContentSettings);
        builder.RegisterPage<VoicedNamesTableView>(AdminMenuCategoryType.NamesOfPlayers);
        builder.RegisterPage<VoicedNamesEditorView>();
        builder.RegisterPage<ImagesTableView>(AdminMenuCategoryType.ContentAddImages);
        builder.RegisterPage<SoundsTableView>(AdminMenuCategoryType.ContentAddSounds);
        builder.RegisterPage<TutorialView>(AdminMenuCategoryType.ContentAddTutorials);
        builder.RegisterPage<TutorialEditorView>();
    }
}

/// <summary>What the whole run keeps for the editor. Games find it and know that they are previews.</summary>
public sealed class EditorRunInstaller : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<AdminToGameSceneManager>().AsSelf().As<IAdminToGameSceneManager>().SingleInstance();
}
